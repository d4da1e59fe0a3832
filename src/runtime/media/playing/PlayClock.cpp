/*
 * Steering stores a place, the moment and a speed; readers work out the current place from these,
 * all under one lock.
 */
#include "runtime/media/playing/PlayClock.h"

#include <algorithm>

#include "runtime/time/Schedule.h"

namespace aulivo {

PlayClock::PlayClock() : _schedule(Schedule::instance()) {}

void PlayClock::steer(double positionMs, double speed)
{
    const std::scoped_lock lock(_mutex);
    _steeredToMs = positionMs;
    _steeredAtMs = _schedule.now();
    _speed = speed;
}

double PlayClock::positionMs(double endMs) const
{
    const std::scoped_lock lock(_mutex);
    const double position = _steeredToMs + (_schedule.now() - _steeredAtMs) * _speed;
    // The steered place wins over the end: steered to 500 with an end of 400, this gives 500.
    return std::max(_steeredToMs, std::min(position, endMs));
}

double PlayClock::speed() const
{
    const std::scoped_lock lock(_mutex);
    return _speed;
}

}  // namespace aulivo
