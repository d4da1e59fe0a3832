/*
 * Queues units beside a running byte count, which stays right only while a unit weighs the same on
 * leaving as on entering.
 */
#include "runtime/media/playing/PlayLine.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace aulivo {

std::int64_t PlayLine::sizeOf(const Unit& unit)
{
    return static_cast<std::int64_t>(sizeof unit) + unit.body.capacity();
}

void PlayLine::hold(Unit unit)
{
    // Measured first, since the move below takes the body away.
    _heldBytes += sizeOf(unit);
    _units.push_back(std::move(unit));
}

PlayLine::Unit PlayLine::takeFirst()
{
    // Needs a held unit: front() of an empty deque is undefined.
    Unit unit = std::move(_units.front());
    _units.pop_front();
    _heldBytes -= sizeOf(unit);
    return unit;
}

void PlayLine::moveBack(double ms)
{
    for (Unit& unit : _units)
        unit.positionMs -= ms;
}

void PlayLine::moveBackTo(double ms)
{
    // With 300, places 200, 400 and 500 become 200, 300 and 300.
    for (Unit& unit : _units)
        unit.positionMs = std::min(unit.positionMs, ms);
}

double PlayLine::lastKeyFrameMs(double untilMs) const
{
    const auto isMeant = [untilMs](const Unit& unit) { return unit.isKeyFrame && unit.positionMs <= untilMs; };
    const auto found = std::find_if(_units.rbegin(), _units.rend(), isMeant);
    return found == _units.rend() ? -INFINITY : found->positionMs;
}

}  // namespace aulivo
