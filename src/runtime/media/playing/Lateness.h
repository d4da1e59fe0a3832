#pragma once

#include <array>
#include <cmath>
#include <deque>
#include <optional>

#include "runtime/media/playing/Stalls.h"

namespace aulivo {

/// How far apart the sound and the pictures of a live stream come, judged by when they come, not by their order.
/// Encoders send one of them late, or seldom, all the time. What happens once, like a stall after which all comes
/// together, is no habit; a line that stalls again and again is known for it.
class Lateness {
public:
    void restart();       ///< forgets all but since when sound or pictures have come too late for the clock
    void forgetHabits();  ///< what comes now is sent anew, for the same time
    void add(bool isVideo, double positionMs, double nowMs);
    void noteTooLate(bool isVideo, bool isTooLate, double nowMs);  ///< by the clock, which was past its place
    void noneTooLate() { _tooLateSinceMs = {}; }
    void expectPictures(bool areExpected) { _expectsPictures = areExpected; }  ///< else the last ones are on their way

    /// The newest place of which something can have been sent by now; without bounds before anything has come.
    [[nodiscard]] double newestMs(double nowMs) const;
    [[nodiscard]] double newestLatelyMs(double nowMs) const;  ///< likewise, judged by what has come in the last seconds
    /// Likewise, by the time of a sender whose machine may have hung.
    [[nodiscard]] double newestUnlessHungMs(double nowMs) const { return newestMs(nowMs) - _hungMs; }
    [[nodiscard]] double usualMs() const;  ///< of what comes last, behind the newest
    [[nodiscard]] double apartMs() const;  ///< so long one of them usually comes behind the other
    /// So long all sound, or all pictures, have come too late for the clock.
    [[nodiscard]] double tooLateForMs(bool isVideo, double nowMs) const;
    /// So long the line may hold up the sound again any time; 0: no stall is to be expected.
    [[nodiscard]] double expectedStallMs(double nowMs) const { return _stalls.expectedMs(nowMs); }
    /// So long it does so every few seconds; 0: it doesn't.
    [[nodiscard]] double usualStallMs(double nowMs) const { return _stalls.usualMs(nowMs); }

private:
    /// A part of the time, and how far ahead of the machine's clock the places were that came then.
    struct Stretch {
        double beganAtMs;
        double leastMs;
        double mostMs;
    };
    using Stretches = std::deque<Stretch>;

    struct Arrival {
        double positionMs;
        double atMs;
    };

    /// A time in which no sound came, and none was sent, if that comes evenly from then on.
    struct Silence {
        double endedAtMs;
        double aheadMs;
        double lengthMs;
    };

    void noticeHanging(double aheadMs, double nowMs);
    [[nodiscard]] double mostAheadMs() const;
    [[nodiscard]] double usuallyLateMs(const Stretches& stretches) const;

    std::array<Stretches, 2> _stretches;  // sound, pictures
    std::array<std::optional<double>, 2> _tooLateSinceMs;
    std::optional<Arrival> _earliest;  // least late of all since the restart: after a dip things are in time again
    Stalls _stalls;                    // of the sound
    double _soundAheadMs = -INFINITY;  // what came last
    std::optional<Silence> _silence;
    double _hungMs = 0;  // the sender, since the earliest
    bool _expectsPictures = true;
};

}  // namespace aulivo
