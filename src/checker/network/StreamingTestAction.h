#pragma once

#include "checker/network/ServerTestAction.h"

namespace aulivo {

class PlayStream;
class StatusEvent;
class StreamObserver;
class StreamObserverChangeEvent;

/// Plays a recorded stream, unseen and unheard, and counts what its viewers would have suffered: those of a recording,
/// who have its whole buffer, and those of a live seminar, who have a short one. Where they would have had to reload,
/// the stream begins anew.
class StreamingTestAction final : public ServerTestAction {
public:
    static constexpr int OBSERVE_DURATION_MSEC = 100;
    static constexpr int MAX_CONNECT_DURATION_SEC = CONNECT_TIMEOUT_MSEC / 1000;
    [[nodiscard]] static int MAX_CHECK_DURATION_SEC() { return core().checkMsecDuration() / 1000; }
    static constexpr int RANK_BY_COUNTS = -1;

    void run(bool avoidTest = false);
    void finishTest(int rankCode = RANK_BY_COUNTS, const QString& causeLabel = {});
    void destroy() override;

protected:
    void initialize() override;

private:
    /// The buffer of the playing stream at a moment.
    struct Sample {
        std::int64_t time;
        double bufferLength;
    };

    void connected() override;
    void connectionFailed() override;

    void startStream();
    void restartAfter(int& count);
    void closeStream();
    [[nodiscard]] QString streamName() const;
    void streamStatusReceived(const StatusEvent& event);

    void recordingDelayed(const StreamObserverChangeEvent& event);
    void observeLive();
    void followLiveBuffer(const Sample& before, const Sample& now);
    void countLiveDelay();

    [[nodiscard]] int rankByCounts(bool hasCause) const;
    [[nodiscard]] int refreshCount() const { return _liveDelayCount + _ondemandDelayCount + _timeoutCount; }
    void report(int rank, const QStringList& lines) override;

    std::shared_ptr<Timer> _totalDurationTimer;
    std::optional<std::int64_t> _startMsecTime;  // none: not connected yet
    std::shared_ptr<PlayStream> _stream;
    std::shared_ptr<StreamObserver> _ondemandStreamObserver;
    std::shared_ptr<Timer> _startTimer;  // the observer's own begins with the stream

    // A live viewer's buffer, which grows and shrinks with the real one
    std::shared_ptr<Timer> _observeTimer;
    std::optional<Sample> _lastSample;
    double _liveBufferLength = 0;
    double _liveDelayLength = 0;
    std::optional<double> _ondemandDelayLength;

    bool _isCountedLiveShortDelay = false;  // for this stream
    bool _isCountedOndemandShortDelay = false;
    int _timeoutCount = 0;
    int _liveShortDelayCount = 0;
    int _liveDelayCount = 0;
    int _ondemandShortDelayCount = 0;
    int _ondemandDelayCount = 0;
};

}  // namespace aulivo
