/*
 * Plays one stream after another over a single connection until the total time is up, and ranks
 * the line by how often playing stalled. The stream's observer tells how a recording fares, while
 * the observe timer works out from the same stream what a shorter live buffer would have gone
 * through. Long delays and timeouts go through restartAfter(), which counts them and starts over.
 * The counters outlive the streams, and finishTest() turns them into the rank and the report.
 */
#include "checker/network/StreamingTestAction.h"

#include "checker/network/ConnectTesterActionEvent.h"
#include "core/DebugTrace.h"
#include "core/TimeUtils.h"
#include "foundation/video/StreamObserver.h"
#include "foundation/video/StreamObserverChangeEvent.h"
#include "foundation/video/StreamObserverEvent.h"
#include "runtime/rtmp/StatusEvent.h"
#include "runtime/time/Clock.h"

namespace aulivo {

using namespace CheckerUtil;

void StreamingTestAction::initialize()
{
    ServerTestAction::initialize();
    _totalDurationTimer = make<Timer>(core().checkMsecDuration(), 1);
    _totalDurationTimer->addEventListener(Timer::timerComplete, {this, [this] { finishTest(); }});
    // A stream may take its buffer plus the start limit to begin: a buffer of 3 and a limit of 10
    // seconds make 13,000 ms.
    const double latestStart = core().checkOndemandBuffer() + define().startTimeoutStreamingLimitSec();
    _startTimer = make<Timer>(latestStart * 1000, 1);
    _startTimer->addEventListener(Timer::timerComplete, {this, [this] { restartAfter(_timeoutCount); }});
    _observeTimer = make<Timer>(OBSERVE_DURATION_MSEC);
    _observeTimer->addEventListener(Timer::timer, {this, &StreamingTestAction::observeLive});
}

void StreamingTestAction::run(bool avoidTest)
{
    const QString cdn = core().cdnStreamingServerUrl;
    const QString url = cdn.isEmpty() ? core().normalStreamingServerUrl : cdn;
    // The address is looked at first, so without one the cause is a failed connect even if the
    // test is to be avoided.
    if (url.isEmpty())
        reportNoTest(CAUSE_CONNECT_FAILED);
    else if (avoidTest)
        reportNoTest(CAUSE_DEACTIVE);
    else
        connect(url);
}

void StreamingTestAction::destroy()
{
    _totalDurationTimer->stop();
    // The stream goes before the connection it plays over, which the base closes.
    closeStream();
    ServerTestAction::destroy();
}

// The connection

void StreamingTestAction::connected()
{
    if (_startMsecTime)
        return;
    DebugTrace::sendLog(u"[StreamingTestAction] success connect = "_s + connection()->uri());
    dispatchEvent(make<ConnectTesterActionEvent>(ConnectTesterActionEvent::WILL_START_STREAMING_TEST));
    if (!connection())  // whoever heard it has ended the test
        return;
    // From here on a failure counts as a disconnect and gives a ranked report instead of a missing
    // test.
    _startMsecTime = clock::uptimeMs();
    _totalDurationTimer->start();
    startStream();
}

void StreamingTestAction::connectionFailed()
{
    DebugTrace::sendLog(u"[StreamingTestAction] failed(connect error) = "_s + connection()->uri());
    if (_startMsecTime)
        finishTest(RANK_NG, CAUSE_DISCONNECT);
    else
        reportNoTest(CAUSE_CONNECT_FAILED);
}

// The stream

void StreamingTestAction::startStream()
{
    closeStream();
    // Short delays count at most once a stream, so a new stream clears both marks.
    _isCountedLiveShortDelay = _isCountedOndemandShortDelay = false;
    const double buffer = core().checkOndemandBuffer();
    const QString name = streamName();
    _stream = make<PlayStream>(connection());
    _stream->setVolume(0);
    _stream->addEventListener(StatusEvent::netStatus, {this, &StreamingTestAction::streamStatusReceived});

    // Fractions are cut off: a limit of 10 and a buffer of 2.5 give the observer 12 seconds.
    const auto wholeSeconds = [buffer](double limit) { return std::trunc(limit + buffer); };
    _ondemandStreamObserver =
        make<StreamObserver>(_stream, name, buffer, wholeSeconds(define().delayStreamingLimitSec()),
                             wholeSeconds(define().startTimeoutStreamingLimitSec()));
    _ondemandStreamObserver->addEventListener(StreamObserverChangeEvent::DID_CHANGE_DELAY_TIME,
                                              {this, &StreamingTestAction::recordingDelayed});
    _ondemandStreamObserver->addEventListener(StreamObserverEvent::DID_DETECT_DELAY,
                                              {this, [this] { restartAfter(_ondemandDelayCount); }});
    _ondemandStreamObserver->addEventListener(StreamObserverEvent::DID_DETECT_FAILED_START,
                                              {this, [this] { restartAfter(_timeoutCount); }});
    _ondemandStreamObserver->startObservation();

    _stream->setBufferTime(buffer);
    _stream->play(name);
    _startTimer->start();
}

// Takes the counter by reference, so that one call books the reason and puts a fresh stream in
// place of the old.
void StreamingTestAction::restartAfter(int& count)
{
    ++count;
    startStream();
}

// Also runs when there is no stream yet, as before the first start. The listeners go first, so
// that closing sends no more events here.
void StreamingTestAction::closeStream()
{
    _startTimer->reset();
    _observeTimer->stop();
    _lastSample.reset();
    if (const auto observer = std::exchange(_ondemandStreamObserver, nullptr)) {
        observer->removeEventListenersOf(this);
        observer->destroy();
    }
    if (const auto stream = std::exchange(_stream, nullptr)) {
        stream->removeEventListenersOf(this);
        stream->close();
    }
}

/// Empty when the service has no stream of that bandwidth.
QString StreamingTestAction::streamName() const
{
    // Bitrates are compared as text, and the first match wins: a bandwidth of 256 finds the entry
    // whose bitrate reads 256.
    for (const Value& stream : define().flvPath().items()) {
        if (stream["bitrate"].toText() == QString::number(core().checkBandwidth()))
            return stream["file"].toText();
    }
    return {};
}

void StreamingTestAction::streamStatusReceived(const StatusEvent& event)
{
    if (event.code() == u"NetStream.Play.Start")
        _startTimer->stop();
    if (event.code() != u"NetStream.Buffer.Full")
        return;
    DebugTrace::sendLog("[StreamingTestAction] success play stream");
    // The first full buffer is enough. Later ones, if heard, would put the observe timer back to
    // its long first delay in the midst of sampling.
    _stream->removeEventListenersOf(this);
    _observeTimer->setDelay(core().checkLiveBuffer() * 1000);  // a live viewer's buffer is full by then
    _observeTimer->start();
}

// As the viewer of a recording sees it

void StreamingTestAction::recordingDelayed(const StreamObserverChangeEvent& event)
{
    _ondemandDelayLength = event.delaySec();
    const double limit = define().delayStreamingLimitSec() * 0.5 + core().checkOndemandBuffer();
    // With a limit of 10 and a buffer of 3 seconds, a delay above 8 is a short one. The mark stays
    // unset below that, as && then skips the exchange.
    if (event.delaySec() > limit && !std::exchange(_isCountedOndemandShortDelay, true))
        ++_ondemandShortDelayCount;
}

// As the viewer of a live seminar sees it

void StreamingTestAction::observeLive()
{
    const Sample now = {clock::uptimeMs(), _stream->bufferLength()};
    // The first tick has nothing to compare with. It sets the level the live buffer starts from
    // and turns to the short interval; later samples go in pairs to followLiveBuffer().
    if (const auto before = std::exchange(_lastSample, now)) {
        followLiveBuffer(*before, now);
        return;
    }
    _liveBufferLength = std::min(now.bufferLength, core().checkLiveBuffer());
    _liveDelayLength = 0;
    _observeTimer->setDelay(OBSERVE_DURATION_MSEC);
}

void StreamingTestAction::followLiveBuffer(const Sample& before, const Sample& now)
{
    const double full = core().checkLiveBuffer() + 0.5;
    const auto recordingsDelay = _ondemandDelayLength;
    const bool isRecordingLate = recordingsDelay > core().checkOndemandBuffer();
    // The live buffer moves by what the real one gained or lost: when that falls from 5.0 to 4.9,
    // a level of 2.3 becomes 2.2. clamp() returns its bounds unchanged, so the exact comparisons
    // below hold.
    _liveBufferLength = std::clamp(_liveBufferLength + now.bufferLength - before.bufferLength, 0.0, full);
    if (_liveBufferLength == full) {
        if (recordingsDelay && !isRecordingLate)
            _liveDelayLength = std::min(_liveDelayLength, *recordingsDelay);
    } else if (_liveBufferLength == 0) {
        // With an empty buffer the viewer waits, so the time between the samples, about 0.1
        // seconds, is added to the delay.
        _liveDelayLength += (now.time - before.time) / 1000.0;
        if (isRecordingLate)
            _liveDelayLength = std::max(_liveDelayLength, *recordingsDelay);
        countLiveDelay();
    }
}

void StreamingTestAction::countLiveDelay()
{
    const double limit = define().delayStreamingLimitSec();
    const double buffer = core().checkLiveBuffer();
    // With a limit of 10 and a buffer of 2.3 seconds, 7.3 is a short delay and 12.3 a reload. The
    // reload comes last, since it replaces the stream.
    if (_liveDelayLength >= limit * 0.5 + buffer && !std::exchange(_isCountedLiveShortDelay, true))
        ++_liveShortDelayCount;
    if (_liveDelayLength >= limit + buffer)
        restartAfter(_liveDelayCount);
}

// The report

void StreamingTestAction::finishTest(int rankCode, const QString& causeLabel)
{
    const auto duration = static_cast<std::int32_t>(_startMsecTime ? clock::uptimeMs() - *_startMsecTime : 0);
    QStringList lines;
    if (!causeLabel.isEmpty())
        lines.append(getDetailedLabelWithCause(STABILITY_CHECK_CAUSE_PREFIX, causeLabel));
    lines.append(
        getDetailedLabelWithCause(STABILITY_CHECK_DURATION_PREFIX, TimeUtils::getTimeFromMilliSecond(duration)));
    for (const auto& [label, count] : {std::pair(STABILITY_CHECK_REFRESH_PREFIX, refreshCount()),
                                       {STABILITY_TIMEOUT_PREFIX, _timeoutCount},
                                       {STABILITY_LIVE_SHORT_DELAY_PREFIX, _liveShortDelayCount},
                                       {STABILITY_LIVE_DELAY_PREFIX, _liveDelayCount},
                                       {STABILITY_ONDEMAND_SHORT_DELAY_PREFIX, _ondemandShortDelayCount},
                                       {STABILITY_ONDEMAND_DELAY_PREFIX, _ondemandDelayCount}})
        lines.append(getDetailedLabelWithCause(label, QString::number(count)));
    DebugTrace::sendLog(u"[StreamingTestAction] finished\n\t"_s + lines.join(u"\n\t"_s));
    report(rankCode == RANK_BY_COUNTS ? rankByCounts(!causeLabel.isEmpty()) : rankCode, lines);
}

int StreamingTestAction::rankByCounts(bool hasCause) const
{
    // One reload is enough for a warning; short delays alone lower the rank just to RANK_OK.
    if (hasCause || refreshCount() > 0)
        return RANK_WARNING;
    return _liveShortDelayCount > 0 || _ondemandShortDelayCount > 0 ? RANK_OK : RANK_GOOD;
}

void StreamingTestAction::report(int rank, const QStringList& lines)
{
    finishWith(ConnectTesterActionEvent::DID_FINISH_STREAMING_TEST, STABILITY_PREFIX, rank, lines);
}

}  // namespace aulivo
