#pragma once

#include <cmath>
#include <deque>

namespace aulivo {

/// How long a line holds up what is sent on it, as mobile ones do again and again. A single stall says nothing about
/// the next one.
class Stalls {
public:
    void restart();  ///< what comes now is another stream; the line remains
    void add(double positionMs, double nowMs);

    /// What it has held up at least so long twice in the last half minute; 0: nothing.
    [[nodiscard]] double expectedMs(double nowMs) const;

private:
    struct Stall {
        double beganAtMs;
        double lengthMs;
    };

    [[nodiscard]] static bool isRecent(const Stall& stall, double nowMs);

    std::deque<Stall> _stalls;
    bool _isHeldUp = false;       // by the last one, still
    double _aheadMs = -INFINITY;  // of the machine's clock: the places that came in time
};

}  // namespace aulivo
