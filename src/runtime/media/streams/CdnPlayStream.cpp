/*
 * Holds back playing until the subscription is answered or a second has passed. play() stores the
 * request, starts the timer and subscribes; the event and the timer both end in subscribed(),
 * which hands the request to PlayStream. close() drops a request that still waits.
 */
#include "runtime/media/streams/CdnPlayStream.h"

#include "runtime/rtmp/RtmpConnection.h"

namespace aulivo {

CdnPlayStream::~CdnPlayStream()
{
    subscribeTo({});
}

void CdnPlayStream::initialize()
{
    PlayStream::initialize();
    connection()->addEventListener(RtmpConnection::subscribed, {this, &CdnPlayStream::subscribed});
}

void CdnPlayStream::play(const QString& name, PlayRange range, bool reset)
{
    constexpr double answerWithinMs = 1000;
    _whenSubscribed = [this, name, range, reset] { PlayStream::play(name, range, reset); };
    // Otherwise the timer of an earlier play() could start this request before its own second is
    // over.
    Schedule::instance().cancel(_timeOut);
    _timeOut = Schedule::instance().after(answerWithinMs, Callback<void()>(this, &CdnPlayStream::subscribed));
    subscribeTo(name);
}

void CdnPlayStream::close()
{
    _whenSubscribed = {};
    Schedule::instance().cancel(std::exchange(_timeOut, 0));
    subscribeTo({});
    PlayStream::close();
}

/// An edge that has vanished doesn't answer the subscription either.
bool CdnPlayStream::isAwaited() const
{
    return (_whenSubscribed && isWanted()) || PlayStream::isAwaited();
}

void CdnPlayStream::subscribeTo(const QString& name)
{
    const QString last = std::exchange(_subscription, name);
    if (!name.isEmpty())
        connection()->subscribe(name);
    if (!last.isEmpty())
        connection()->unsubscribe(last);
}

void CdnPlayStream::subscribed()
{
    Schedule::instance().cancel(std::exchange(_timeOut, 0));
    // Emptied before it is called, so whichever comes second, answer or timeout, finds nothing to
    // do.
    if (const auto play = std::exchange(_whenSubscribed, {}))
        play();
}

}  // namespace aulivo
