/*
 * Works in two phases. The start status arms a timer, and a full buffer or a buffer time of 0 ends
 * this phase through bufferFilled(). Sampling then needs both _maySample and _isObserving, and
 * whichever is set last begins it. Each tick restores the buffer time and, if observed, compares
 * the stream's time with the clock. Subclasses adjust the decisions through the virtual methods.
 */
#include "foundation/video/StreamObserver.h"

#include "foundation/video/SilenceInquiry.h"
#include "foundation/video/StreamObserverChangeEvent.h"
#include "foundation/video/StreamObserverEvent.h"
#include "runtime/rtmp/StatusEvent.h"
#include "runtime/time/Clock.h"
#include "runtime/value/Numbers.h"

namespace aulivo {
namespace {

double toTenths(double seconds)
{
    return numbers::round(seconds * 10) / 10;
}

}  // namespace

StreamObserver::StreamObserver(std::shared_ptr<PlayStream> netStream, QString name, double nsBufferTime,
                               double maxDelayTime, double startTimeout)
    : _stream(std::move(netStream)),
      _streamName(std::move(name)),
      _nsBufferTime(nsBufferTime),
      _maxDelayTime(maxDelayTime),
      _startTimeout(startTimeout)
{
}

void StreamObserver::initialize()
{
    // In milliseconds: a buffer of 1.5 seconds and a timeout of 5 give 6500.
    _start->setDelay(std::trunc((_nsBufferTime + _startTimeout) * 1000));
    _start->addEventListener(Timer::timer, {this, &StreamObserver::startTimedOut});
    _sampleTimer->addEventListener(Timer::timer, {this, &StreamObserver::tick});
    if (_stream)
        _stream->addEventListener(StatusEvent::netStatus, {this, &StreamObserver::statusReceived});
}

void StreamObserver::destroy()
{
    stopListening();
    _start->stop();
    _sampleTimer->stop();
    _stream.reset();
}

void StreamObserver::startObservation()
{
    _isObserving = true;
    beginSampling();
}

void StreamObserver::stopObservation()
{
    // The sample timer runs on, so the buffer time is still kept while nobody observes.
    initializeObserveLog();
    _isObserving = false;
}

// The start

bool StreamObserver::isStart(const QString& code) const
{
    return code == u"NetStream.Play.Start";
}

void StreamObserver::statusReceived(StatusEvent& event)
{
    if (isStart(event.code()))
        return started();
    if (event.code() != u"NetStream.Buffer.Full")
        return;
    const auto self = share(this);
    // Before the event, so that its listeners already find hasBeenFilled() true.
    bufferFilled();
    dispatchEvent(make<StreamObserverEvent>(StreamObserverEvent::BUFFER_FULL, _streamName));
}

void StreamObserver::started()
{
    _startedMs = clock::uptimeMs();
    if (_nsBufferTime > 0)
        _start->restart();
    else
        bufferFilled();
}

/// As long as nobody sends, or the user wants neither sound nor picture, nothing falls behind.
void StreamObserver::bufferFilled()
{
    _start->stop();
    // Counts from the later of start and first arrival: started at 10,000 ms, arriving since
    // 12,000 and full at 13,500 gives 1.5 seconds.
    _prePlayDelay = (clock::uptimeMs() - std::max<double>(_startedMs, _stream->arrivesSinceMs())) / 1000;
    _maySample = true;
    beginSampling();
    // Only the first filling counts; a later start status no longer arms the timer.
    _stream->removeEventListener(StatusEvent::netStatus, {this, &StreamObserver::statusReceived});
    didBufferFull();
}

void StreamObserver::startTimedOut()
{
    // The other branch only permits sampling. The timer begins with the next startObservation() or
    // when the buffer fills.
    if (_isObserving && !maySendNothing())
        dispatchEvent(make<StreamObserverEvent>(StreamObserverEvent::DID_DETECT_FAILED_START, _streamName));
    else
        _maySample = true;
}

double StreamObserver::delaySecCauseBuffer() const
{
    return _stream ? _stream->secondsLate().value_or(toTenths(_stream->bufferTime())) : 0;
}

// Once a second

void StreamObserver::beginSampling()
{
    // Called from both sides, so it returns until the second condition holds.
    if (!_maySample || !_isObserving)
        return;
    _sampleTimer->start();
    calibrate();
}

void StreamObserver::calibrate()
{
    // Without an offset the next sample only sets one and tells no delay.
    _offset.reset();
    _lastTime = 0;
}

void StreamObserver::tick()
{
    if (!_stream)
        return;
    // Comes before the check for observation, as the buffer time is kept in any case.
    keepBufferTime();
    if (_isObserving)
        sample();
}

/// Sums like 0.3 + 1.1 are a hair beside their tenth.
bool StreamObserver::hasItsBufferTime() const
{
    constexpr double hair = 1e-6;
    return std::abs(toTenths(_stream->bufferTime()) - _nsBufferTime) < hair;
}

void StreamObserver::keepBufferTime()
{
    if (hasItsBufferTime())
        return;
    _stream->setBufferTime(_nsBufferTime);
    didKeepBufferTime();
}

void StreamObserver::sample()
{
    constexpr std::size_t longestLog = 10;
    const double time = _stream->time();
    const double now = clock::uptimeMs() / 1000.0;
    if (!_offset) {
        _offset = now - time;
        return;
    }
    // Logged before the checks below, so a jump back is in the log as well; the ten latest times
    // remain.
    _times.push_back(time);
    if (_times.size() > longestLog)
        _times.erase(_times.begin());
    if (time < _lastTime || (maySendNothing() && SilenceInquiry::isSilent(*_stream)))  // it has begun anew, or will
        return calibrate();
    _lastTime = time;

    // The smallest difference counts as being in time. Differences of 100, 99.5 and 103 seconds
    // leave an offset of 99.5 and a delay of 3.5, below the default limit of 5.
    _offset = std::min(*_offset, now - time);
    const double delay = now - time - *_offset;
    const auto self = share(this);  // who is told may drop the stream
    dispatchEvent(make<StreamObserverChangeEvent>(StreamObserverChangeEvent::DID_CHANGE_DELAY_TIME, delay));
    // The order matters: refreshable() may act against the delay itself, so it is asked only when
    // the limit is exceeded.
    if (delay > maxDelayTime() && refreshable())
        tellOfDelay();
}

void StreamObserver::tellOfDelay()
{
    // Copied before the log is cleared. Everything is reset before the event, so a listener that
    // reacts at once meets an observer that measures anew.
    const Value times = Value::list({_times.begin(), _times.end()});
    calibrate();
    initializeObserveLog();
    dispatchEvent(make<StreamObserverEvent>(StreamObserverEvent::DID_DETECT_DELAY, _streamName, times));
}

}  // namespace aulivo
