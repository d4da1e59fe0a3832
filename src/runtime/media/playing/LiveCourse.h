#pragma once

#include <optional>

#include "runtime/media/playing/Lateness.h"

namespace aulivo {

/// Keeps a live stream in time: decides how its listener goes on, by what is held and by what is known of line and
/// sender. It remembers nothing but its orders.
class LiveCourse {
public:
    /// What is held, and how far it has been played.
    struct View {
        double positionMs = 0;
        double speed = 1;   ///< as it is now: between two limits it stays
        double fillMs = 0;  ///< to be held before it plays
        double endMs = 0;   ///< of what has come
        double soundEndMs = 0;
        std::optional<double> nextMs;  ///< the place of what is held next
        bool isComplete = false;       ///< nothing more will come
    };

    static constexpr double neededAheadMs = 50;  ///< to decode something, and to hand it to a device

    explicit LiveCourse(const Lateness& lateness) : _lateness(lateness) {}

    void setMaxLength(double ms) { _maxMs = ms; }  ///< who holds more catches up; 0: it may be any length
    [[nodiscard]] double maxLength() const { return _maxMs; }
    /// Up to this length by playing faster. No more than the maximum: he talks with others, and has no patience.
    void setPatience(double ms) { _patienceMs = ms; }

    /// Something was missed, or too much is held; none: all of it is played.
    [[nodiscard]] std::optional<double> placeToSkipTo(const View& view) const;
    [[nodiscard]] double speed(const View& view) const;
    [[nodiscard]] static bool hasGapAhead(const View& view);           ///< that is to be left out
    [[nodiscard]] double placeBefore(double ms, double fillMs) const;  ///< where to go on once a gap has passed

    /// Whether the clock goes back for what has come too late.
    [[nodiscard]] bool isWaitedFor(bool isVideo, double placeMs, double endMs) const;
    /// So far behind the newest may lie what is still worth hearing.
    [[nodiscard]] double farthestBackMs() const;
    /// Up to where sound and picture are there, also when one of them always comes later.
    [[nodiscard]] double playableEndMs(double endMs) const;

private:
    [[nodiscard]] bool catchesUp(const View& view) const { return _maxMs > 0 && !view.isComplete; }
    [[nodiscard]] bool isPatient() const { return _patienceMs > _maxMs; }
    [[nodiscard]] double mostHeldMs() const;
    [[nodiscard]] double spareSoundMs(const View& view) const;

    const Lateness& _lateness;
    double _maxMs = 0;
    double _patienceMs = 0;
};

}  // namespace aulivo
