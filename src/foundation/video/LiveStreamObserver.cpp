/*
 * Fits the general observation of a stream to the live room. It sets the delay that is tolerated
 * by the user's role, and answers trouble with a lower bitrate where the stream has one. Only when
 * stepDown can't go lower does the observer count as refreshable. Full buffers and unsuitable
 * buffer times are logged.
 */
#include "foundation/video/LiveStreamObserver.h"

#include "clientAnalyzer/logs/ClientEventLogger.h"
#include "data/LiveClientEventNames.h"
#include "foundation/LiveCore.h"
#include "foundation/users/MyUserData.h"
#include "foundation/users/UserList.h"
#include "foundation/video/StreamObserverEvent.h"
#include "net/video/DynamicStreamEvent.h"
#include "net/video/IDynamicStream.h"
#include "runtime/media/streams/CdnPlayStream.h"
#include "runtime/value/Numbers.h"

namespace aulivo {

LiveStreamObserver::LiveStreamObserver(std::shared_ptr<PlayStream> netStream, QString name, double nsBufferTime,
                                       double maxDelayTime, double maxDelayTimeNarrow, double startTimeout)
    : StreamObserver(std::move(netStream), std::move(name), nsBufferTime, maxDelayTime, startTimeout),
      _maxDelayTimeNarrow(maxDelayTimeNarrow)
{
}

void LiveStreamObserver::initialize()
{
    StreamObserver::initialize();
    LiveCore::getInstance()->addEventListener(LiveCoreEvent::DID_REQUEST_REFRESH_STREAMS,
                                              {this, &LiveStreamObserver::initializeObserveLog});
    if (ns())
        ns()->addEventListener({DynamicStreamEvent::DID_SWITCH_DOWN, DynamicStreamEvent::DID_SWITCH_UP},
                               {this, &LiveStreamObserver::calibrate});
}

bool LiveStreamObserver::isReceiving() const
{
    // No stream and no statistics both count as receiving nothing; sound without picture is enough
    // to count as receiving.
    const auto measured = ns() ? ns()->statistics() : std::nullopt;
    return measured && measured->audioBytesPerSecond + measured->videoBytesPerSecond > 0;
}

/// Perhaps only one bitrate is lost, and perhaps the whole edge: trying them one by one would take too long.
void LiveStreamObserver::tellOfLoss()
{
    if (!hasBeenFilled()) {
        dispatchEvent(make<StreamObserverEvent>(StreamObserverEvent::DID_DETECT_FAILED_START, streamName()));
    } else {
        // The result is ignored on purpose of the flow here: the delay is told even if a lower
        // bitrate was chosen, whereas refreshable holds back after a successful step.
        stepDown();
        tellOfDelay();
    }
}

double LiveStreamObserver::adjustServerCompositionSec() const
{
    return ns() ? serverCompositionSec(std::dynamic_pointer_cast<CdnPlayStream>(ns()) != nullptr) : 0;
}

double LiveStreamObserver::maxDelayTime() const
{
    const auto me = MyUserData::getInstance();
    const bool talks = UserList::getInstance()->isPresentSpeaker() && (me->asHost() || me->isSpeaker());
    // With a base limit of 5 s and a buffer time of 2 s, a watcher is allowed 7 s. Someone who
    // talks gets the narrow limit alone, 1.5 s by default, with no buffer time added.
    return talks ? _maxDelayTimeNarrow : StreamObserver::maxDelayTime() + nsBufferTime();
}

bool LiveStreamObserver::stepDown()
{
    const auto stream = std::dynamic_pointer_cast<IDynamicStream>(ns());
    // False means that nothing was switched: a stream of a single bitrate, one that can't switch
    // now, or one already at the lowest.
    if (!stream || !stream->switchable() || stream->streamIndex() == IDynamicStream::lowestIndex())
        return false;
    stream->switchDown();
    return true;
}

// What the service learns

void LiveStreamObserver::didBufferFull()
{
    ClientEventLogger::submit(LiveClientEventNames::PREPLAY_DELAY + describe());
}

void LiveStreamObserver::didKeepBufferTime()
{
    if (!hasItsBufferTime())
        ClientEventLogger::submit(LiveClientEventNames::WARNING_ADJUST_BUFFER_TIME + describe());
}

QString LiveStreamObserver::describe() const
{
    // Needs a stream. The order is name, delay before play, buffer length, buffer time, the last
    // two with one decimal.
    return QStringList{streamName(), numbers::toText(prePlayDelay()), numbers::toFixed(ns()->bufferLength(), 1),
                       numbers::toFixed(ns()->bufferTime(), 1)}
        .join(u',');
}

}  // namespace aulivo
