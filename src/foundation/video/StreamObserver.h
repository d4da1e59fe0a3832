#pragma once

#include <optional>
#include <vector>

#include "runtime/media/streams/PlayStream.h"
#include "runtime/time/Timer.h"

namespace aulivo {

class StatusEvent;

/// Watches whether a stream begins in time, how long its buffer takes to fill, and, while it is observed, how far it
/// falls behind. Its time is compared with the clock once a second. Dispatches StreamObserverEvents and
/// StreamObserverChangeEvents. All times are seconds.
class StreamObserver : public EventSource {
public:
    StreamObserver(std::shared_ptr<PlayStream> netStream, QString name, double nsBufferTime, double maxDelayTime = 5,
                   double startTimeout = 5);

    void startObservation();
    void stopObservation();
    [[nodiscard]] bool isObserving() const { return _isObserving; }
    virtual void destroy();

    [[nodiscard]] const std::shared_ptr<PlayStream>& ns() const { return _stream; }
    [[nodiscard]] const QString& streamName() const { return _streamName; }
    [[nodiscard]] bool hasBeenFilled() const { return _prePlayDelay.has_value(); }  ///< the stream's buffer, once
    /// How much later than it could the user sees the stream now; while nothing comes, as it usually is.
    [[nodiscard]] double delaySecCauseBuffer() const;
    /// Likewise, because servers pass it on.
    [[nodiscard]] virtual double adjustServerCompositionSec() const { return 0; }

protected:
    void initialize() override;

    [[nodiscard]] double nsBufferTime() const { return _nsBufferTime; }
    [[nodiscard]] bool hasItsBufferTime() const;  ///< the stream, to the tenth of a second
    [[nodiscard]] virtual double maxDelayTime() const { return _maxDelayTime; }
    [[nodiscard]] virtual bool isStart(const QString& code) const;
    /// Its sender may be silent for long. Then nothing is late, and it isn't known whether anything should begin.
    [[nodiscard]] virtual bool maySendNothing() const { return false; }
    [[nodiscard]] double prePlayDelay() const { return _prePlayDelay.value_or(-1); }  ///< -1: not known yet
    virtual void didBufferFull() {}
    virtual void didKeepBufferTime() {}  ///< somebody had changed the stream's; it was set back
    /// Whether a delay is told. Else this has done something about it.
    [[nodiscard]] virtual bool refreshable() { return true; }
    void tellOfDelay();  ///< and begins to measure anew
    void calibrate();    ///< the next sample counts as being in time
    void initializeObserveLog() { _times.clear(); }

private:
    void statusReceived(StatusEvent& event);
    void started();
    void bufferFilled();
    void startTimedOut();
    void beginSampling();
    void tick();
    void keepBufferTime();
    void sample();

    std::shared_ptr<PlayStream> _stream;
    QString _streamName;
    double _nsBufferTime;
    double _maxDelayTime;
    double _startTimeout;

    bool _isObserving = false;
    bool _maySample = false;  // the buffer was filled, or had its time to do so while nobody observed
    double _startedMs = 0;
    std::optional<double> _prePlayDelay;
    std::shared_ptr<Timer> _start = make<Timer>(0, 1);  // until the buffer is filled for the first time
    std::shared_ptr<Timer> _sampleTimer = make<Timer>(1000);

    std::vector<double> _times;     // of the stream, oldest first
    std::optional<double> _offset;  // from the stream's time to the clock, when it was least behind
    double _lastTime = 0;
};

}  // namespace aulivo
