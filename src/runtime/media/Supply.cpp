#include "runtime/media/Supply.h"

#include <algorithm>
#include <cmath>

#include "runtime/time/Schedule.h"

namespace aulivo {
namespace {

constexpr double firstMs = 200;  // until it is known where the server begins
constexpr double mostAtOnceMs = 1000;
constexpr double leastChangeMs = 200;

double now()
{
    return Schedule::instance().now();
}

}  // namespace

void Supply::restart(double fromMs)
{
    _began.reset();
    _restartedAtMs = now();
    _wantedMs = _arrivedMs = fromMs;
}

void Supply::arrived(double placeMs, double positionMs)
{
    constexpr double certainlyBackMs = 2000;  // sound and picture are not always side by side
    if (!_began || placeMs < _arrivedMs - certainlyBackMs)
        _began = {std::min(placeMs, positionMs), now()};
    _arrivedMs = placeMs;
}

std::optional<std::uint32_t> Supply::order(double positionMs, double aheadMs)
{
    constexpr double certainAfterMs = 1000;
    if (!_began && now() - _restartedAtMs < certainAfterMs)
        return change(firstMs);
    // Who sends nothing for so long counts from here, and has sent enough before.
    Beginning began = _began.value_or(Beginning{std::min(_arrivedMs, positionMs), now()});
    const double untilMs = std::min(_arrivedMs + mostAtOnceMs, positionMs + aheadMs);
    constexpr double usualSurplusMs = 3000;
    if (_arrivedMs > positionMs + aheadMs + usualSurplusMs)  // it counts from the place that was asked for
        began.placeMs = std::max(began.placeMs, _wantedMs);
    if (_began)
        _began = began;
    const double reachedMs = began.placeMs + now() - began.atMs;
    return change(std::max(0.0, untilMs - reachedMs));
}

std::optional<std::uint32_t> Supply::change(double lengthMs)
{
    if (std::abs(lengthMs - _toldMs) < leastChangeMs)
        return {};
    _toldMs = lengthMs;
    return static_cast<std::uint32_t>(lengthMs);
}

}  // namespace aulivo
