#pragma once

#include <cmath>
#include <deque>

namespace aulivo {

/// How long a line holds up what is sent on it, as mobile ones do again and again: what was lost is sent anew, and all
/// that follows waits for it (head-of-line blocking). Where all comes in bursts, as from some converters, each is a
/// stall like any other.
class Stalls {
public:
    void restart();  ///< what comes now is another stream; the line remains
    void add(double positionMs, double nowMs);

    /// What it has held up at least so long twice in the last half minute; 0: nothing. A single stall says nothing
    /// about the next one.
    [[nodiscard]] double expectedMs(double nowMs) const;
    /// What it holds up so long again and again, every few seconds; 0: nothing, or for longer than a talk can wait.
    [[nodiscard]] double usualMs(double nowMs) const;

private:
    struct Stall {
        double beganAtMs;
        double lengthMs;
    };

    [[nodiscard]] double reachedMs(std::size_t times, double sinceMs) const;

    std::deque<Stall> _stalls;
    bool _isHeldUp = false;       // by the last one, still
    double _aheadMs = -INFINITY;  // of the machine's clock: the places that came in time
};

}  // namespace aulivo
