#pragma once

#include <cmath>
#include <mutex>

namespace aulivo {

class Schedule;

/// Where a stream is. Whatever plays its sound and its pictures asks, on any thread: this keeps lips and words together
/// (A/V sync). Only its PlayBuffer steers it.
class PlayClock {
public:
    PlayClock();

    /// From now on; the speed is 1 in real time, and 0 where it stands still.
    void steer(double positionMs, double speed);
    /// Never beyond the end, unless it was set there. The clock itself runs on.
    [[nodiscard]] double positionMs(double endMs = INFINITY) const;
    [[nodiscard]] double speed() const;
    [[nodiscard]] bool isRunning() const { return speed() > 0; }

private:
    const Schedule& _schedule;  // outlives all that plays
    mutable std::mutex _mutex;
    double _steeredToMs = 0;
    double _steeredAtMs = 0;
    double _speed = 0;
};

}  // namespace aulivo
