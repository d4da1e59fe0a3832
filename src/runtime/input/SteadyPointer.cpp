/*
 * Steadies a pressed pointer: small moves are swallowed until it leaves its reach, and what it
 * drags starts out behind it and catches up.
 */
#include "runtime/input/SteadyPointer.h"

#include <algorithm>
#include <cmath>

#include "runtime/platform/Device.h"

namespace aulivo {
namespace {

constexpr double fingerReachInches = 1.5 / 25.4;
constexpr double mouseReach = 3;  // pixels

double lengthOf(QPointF way)
{
    return std::hypot(way.x(), way.y());
}

}  // namespace

void SteadyPointer::press(QPointF place, Kind kind)
{
    _place = _pressedAt = place;
    _reach = _lag = kind == Kind::Finger ? fingerReachInches * Device::current().dotsPerInch : mouseReach;
    _kind = kind;
    _isPressed = _isResting = true;
}

bool SteadyPointer::moveTo(QPointF place)
{
    const double gone = lengthOf(place - _pressedAt);
    // Without a press nothing rests, so every move counts.
    if (_isResting && gone < _reach)
        return false;
    _isResting = false;
    _place = place;
    // With a mouse's reach of 3, the lag is 3 at 3 pixels, 2 at 5 and 0 at 9. Its former value is
    // the upper bound, so moving back doesn't bring it back.
    _lag = std::clamp((3 * _reach - gone) / 2, 0.0, _lag);  // none from three times the reach on
    return true;
}

void SteadyPointer::drawFromNowOn()
{
    _isResting = false;
    _lag = 0;
}

QPointF SteadyPointer::dragPlace() const
{
    const QPointF way = _place - _pressedAt;
    const double gone = lengthOf(way);
    return gone > _lag ? _place - way * (_lag / gone) : _pressedAt;
}

}  // namespace aulivo
