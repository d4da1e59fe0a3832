/*
 * Holds playback back until the edge has answered a subscription or a second has passed, whichever
 * comes first. The call to play is kept as a closure, which subscribed runs and close discards.
 * Subscriptions are counted for each connection and name across all streams, so every stream must
 * give its own back.
 */
#include "runtime/rtmp/CdnPlayStream.h"

#include <map>

#include "runtime/rtmp/RtmpConnection.h"

namespace aulivo {
namespace {

const QString onSubscribed = u"onFCSubscribe"_s;  // the edge calls this; all streams of the connection hear it

constexpr double answerWithinMs = 1000;

}  // namespace

CdnPlayStream::~CdnPlayStream()
{
    // The count outlives this stream, so its share has to be taken off here.
    subscribeTo({});
}

void CdnPlayStream::initialize()
{
    PlayStream::initialize();
    connection()->addEventListener(onSubscribed, {this, &CdnPlayStream::subscribed});
    // Each stream replaces the handler of the one before, which does no harm as it depends on the
    // connection alone. It holds that weakly, so as not to keep it alive.
    connection()->client()->set(onSubscribed, [edge = std::weak_ptr(connection())](const std::vector<Value>&) {
        if (const auto connection = edge.lock())
            connection->dispatchEvent(onSubscribed);
        return Value();
    });
}

void CdnPlayStream::play(const QString& name, PlayRange range, bool reset)
{
    _playSubscribed = [this, name, range, reset] { PlayStream::play(name, range, reset); };
    Schedule::instance().cancel(_timeOut);
    _timeOut = Schedule::instance().after(answerWithinMs, Callback<void()>(this, &CdnPlayStream::subscribed));
    subscribeTo(name);
}

void CdnPlayStream::close()
{
    _playSubscribed = {};
    Schedule::instance().cancel(std::exchange(_timeOut, 0));
    subscribeTo({});
    PlayStream::close();
}

void CdnPlayStream::subscribeTo(const QString& name)
{
    // The edge knows one subscription for all streams of a connection that play the same.
    static std::map<std::pair<const RtmpConnection*, QString>, int> playing;
    const auto edge = connection();
    const QString last = std::exchange(_subscription, name);
    // The new name is counted before the last is released: playing the same again goes from 1 to 2
    // and back to 1, without an unsubscribe.
    if (!name.isEmpty()) {
        ++playing[{edge.get(), name}];
        edge->call(u"FCSubscribe"_s, RtmpConnection::Responder(), {name});
    }
    if (last.isEmpty() || --playing[{edge.get(), last}] > 0)
        return;
    playing.erase({edge.get(), last});
    edge->call(u"FCUnsubscribe"_s, std::nullopt, {last});
}

void CdnPlayStream::subscribed()
{
    Schedule::instance().cancel(std::exchange(_timeOut, 0));
    // Emptied before it runs, so that an answer after the time limit doesn't play again.
    if (const auto play = std::exchange(_playSubscribed, {}))
        play();
}

}  // namespace aulivo
