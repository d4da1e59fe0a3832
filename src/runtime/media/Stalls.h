#pragma once

#include <cmath>
#include <deque>

namespace aulivo {

/// How long a line holds up what is sent on it, as mobile ones do again and again. A single stall says nothing about
/// the next one. Where all comes in bursts, as from some converters, each follows right on the last: they count as
/// stalls only until that ends.
class Stalls {
public:
    void restart();  ///< what comes now is another stream; the line remains
    void add(double positionMs, double nowMs);

    /// What it has held up at least so long twice lately; 0: nothing.
    [[nodiscard]] double expectedMs(double nowMs) const;
    /// So much usually comes at once; 0: nothing comes in bursts.
    [[nodiscard]] double burstMs(double nowMs) const;

private:
    struct Stall {
        double beganAtMs;
        double lengthMs;
        bool isBurst;
    };

    [[nodiscard]] static bool isRecent(const Stall& stall, double nowMs);
    [[nodiscard]] bool comesInBursts() const;
    template <class Predicate>
    [[nodiscard]] double secondLongestMs(Predicate isMeant) const;

    std::deque<Stall> _stalls;
    bool _isHeldUp = false;       // by the last one, still
    double _aheadMs = -INFINITY;  // of the machine's clock: the places that came in time
    double _lateAtMs = 0;         // when something came late last
    double _inTimeAtMs = 0;       // likewise
};

}  // namespace aulivo
