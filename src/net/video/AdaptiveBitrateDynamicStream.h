#pragma once

#include "net/video/AdaptiveBitrateDynamicStreamEvent.h"
#include "net/video/AdaptiveBitrateDynamicStreamItem.h"
#include "runtime/media/streams/PlayStream.h"
#include "runtime/time/Timer.h"

namespace aulivo {

class StatusEvent;

/// Plays a recorded video and chooses its bitrate (ABR): changes over between the variants that the server holds,
/// without interruption, as bandwidth, buffer and dropped frames call for. In manual mode only its owner changes them.
/// Dispatches AdaptiveBitrateDynamicStreamEvents. To be made anew for each video; a closed one doesn't play again.
class AdaptiveBitrateDynamicStream final : public PlayStream {
public:
    using Item = AdaptiveBitrateDynamicStreamItem;
    using PlayStream::PlayStream;

    /// A fixed resolution above 0: begins in manual mode, with the variant that comes up to it.
    void startPlay(const Item& item, double fixedResolution = 0);
    void play(const QString& name, PlayRange range = {}, bool reset = true) override;  ///< a video of one variant
    void play(const PlayTransition& transition) override;  ///< throws Error: only the stream itself changes over
    void seek(double seconds) override;
    void close() override;
    void receiveVideo(bool wanted) override;  ///< without video the lowest variant will do
    void setBufferTime(double seconds) override;
    void setReserve(double seconds) override;  ///< none where there is a choice, which would show only behind it

    // While the stream is still changing over, these do nothing; with `forceMode` they wait for the end of that
    void switchToStreamResolution(double resolution, bool forceMode = false);  ///< or the next lower one
    void switchToStreamRate(double rate, bool forceMode = false);  ///< or the next lower one; nobody calls it yet
    void switchToLowest(bool forceMode = true);

    void manualSwitchMode(bool manual);
    [[nodiscard]] bool getManualSwitchMode() const { return _isManual; }
    void setBandwidthLimit(int kbitPerSecond) { _bandwidthLimit = kbitPerSecond; }  ///< below 0: none; not used yet
    [[nodiscard]] double upperLimitResolution() const { return _upperLimitResolution; }
    void setUpperLimitResolution(double resolution) { _upperLimitResolution = resolution; }  ///< 0: none

    // Empty or 0 while nothing is played
    [[nodiscard]] QString currentStreamName() const { return variant().name; }
    [[nodiscard]] double currentStreamBitRate() const { return variant().rate; }  ///< kbit/s
    [[nodiscard]] double currentStreamResolution() const { return variant().resolution; }
    [[nodiscard]] double maxBandwidth() const { return _bandwidth; }  ///< kbit/s, as measured

protected:
    void initialize() override;
    void callClient(const std::vector<Value>& message) override;

private:
    using Index = std::size_t;  // of a variant
    struct DroppedFrames {
        int count = 0;
        double atMs = 0;
    };

    // What the server and the buffer tell
    void followStatus(StatusEvent& event);
    void emptied();
    void changedOver();
    void restartMeasurement();
    void expectNewPosition();
    void stopTimers();

    // Measuring and deciding
    void monitor();
    void measureBandwidth();
    void decide();
    [[nodiscard]] double droppedPerSecond(int droppedFrames) const;
    void leaveTrouble(bool isLineTooSlow, double dropped);
    void climb();
    void raiseBuffer();

    // Which variant
    template <class Predicate>
    [[nodiscard]] std::optional<Index> highest(Predicate fits) const;
    [[nodiscard]] std::optional<Index> upToResolution(double resolution) const;
    [[nodiscard]] std::optional<Index> upToRate(double rate) const;
    [[nodiscard]] Index affordable() const;
    [[nodiscard]] Index nextLower() const { return _current == 0 ? 0 : _current - 1; }
    [[nodiscard]] Index first(double fixedResolution) const;
    [[nodiscard]] const Item::Variant& variant() const;
    [[nodiscard]] PlayRange range() const { return PlayRange::recorded(_item.start, _item.len); }

    // Changing over
    void request(Index index, bool forceMode);
    bool switchTo(Index index);
    void changeOver();
    void tell(const QString& event);

    Item _item;
    Index _current = 0;
    Index _previous = 0;
    std::optional<Index> _forcedTarget;     // waits until the stream has changed over
    std::optional<Index> _chosenMeanwhile;  // for the time when the video, which is off, is received again
    bool _isSwitching = false;
    bool _isManual = false;
    double _upperLimitResolution = 0;

    std::shared_ptr<Timer> _monitor = make<Timer>(150);
    std::shared_ptr<Timer> _decisions;
    double _bandwidth = 0;
    int _bandwidthLimit = -1;
    bool _isBuffering = false;
    bool _hasHeldPreferredLength = false;  // since the last start
    bool _mindsDroppedFrames = true;
    DroppedFrames _lastDropped;
};

}  // namespace aulivo
