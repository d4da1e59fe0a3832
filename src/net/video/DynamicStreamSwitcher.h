#pragma once

#include <cmath>

#include "net/video/Backlog.h"
#include "net/video/DynamicStreamItem.h"
#include "runtime/media/streams/PlayStream.h"
#include "runtime/time/Timer.h"

namespace aulivo {

class StatusEvent;

/// Chooses which bitrate a live stream plays (ABR): a lower one when its buffer has run dry three times within a
/// minute, or its backlog has grown, a higher one after a quiet minute. (Recorded ones choose for themselves:
/// AdaptiveBitrateDynamicStream.) All switchers of the process share what they learned of how high the line lets them
/// go. The stream, which owns it, dispatches a DynamicStreamEvent after each change.
class DynamicStreamSwitcher final : public Object {
public:
    DynamicStreamSwitcher(PlayStream& stream, DynamicStreamItem item) : _stream(stream), _item(std::move(item)) {}

    [[nodiscard]] const std::vector<DynamicStreamItem::Entry>& playlist() const { return _item.playlist(); }
    [[nodiscard]] std::uint32_t highestIndex() const;  ///< 0 for an empty playlist
    [[nodiscard]] std::uint32_t streamIndex() const { return _index; }
    void setStreamIndex(std::uint32_t index) { _index = std::min(index, highestIndex()); }
    [[nodiscard]] bool switchable() const { return _switchable; }
    void setSwitchable(bool switchable);

    void watchStream();
    void leaveStream();  ///< from now on it changes nothing, whoever asks
    void switchDown();

private:
    static constexpr double longAgo = -INFINITY;

    void statusReceived(StatusEvent& event);
    void ranDry();
    void startChecks();
    void check();
    void switchUp();
    void limitNextClimb();
    void switchStream(std::uint32_t index, const QString& event);
    void forgetOldDryness();
    void ignoreDrynessForNow();

    PlayStream& _stream;
    DynamicStreamItem _item;
    std::uint32_t _index = 0;
    bool _switchable = true;
    bool _isWatching = false;

    std::shared_ptr<Timer> _checks = make<Timer>(1000);
    Backlog _backlog;
    std::vector<double> _ranDryAt;  // within the last minute
    double _wentUpAt = longAgo;
    double _wentDownAt = longAgo;
    double _ignoresDrynessUntil = longAgo;
    int _downCount = 0;  // moves down less those up
};

}  // namespace aulivo
