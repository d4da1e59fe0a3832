#include "runtime/rtmp/CdnPlayStream.h"

#include "runtime/rtmp/RtmpConnection.h"

namespace aulivo {
namespace {

const QString onSubscribed = u"onFCSubscribe"_s;  // the edge calls this; all streams of the connection hear it

constexpr double answerWithinMs = 1000;

}  // namespace

void CdnPlayStream::initialize()
{
    PlayStream::initialize();
    connection()->addEventListener(onSubscribed, {this, &CdnPlayStream::subscribed});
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
    connection()->call(u"FCSubscribe"_s, RtmpConnection::Responder(), {name});
}

void CdnPlayStream::close()
{
    _playSubscribed = {};
    Schedule::instance().cancel(std::exchange(_timeOut, 0));
    PlayStream::close();
}

void CdnPlayStream::subscribed()
{
    Schedule::instance().cancel(std::exchange(_timeOut, 0));
    if (const auto play = std::exchange(_playSubscribed, {}))
        play();
}

}  // namespace aulivo
