#include "runtime/media/playing/Stalls.h"

#include <algorithm>
#include <array>
#include <functional>

namespace aulivo {
namespace {

constexpr double rememberedMs = 30'000;
constexpr double shortestMs = 100;
constexpr double apartMs = 1000;  // closer ones are one, whose rest comes in pieces
constexpr double makesUpMs = 10'000;

}  // namespace

void Stalls::restart()
{
    _isHeldUp = false;
    _aheadMs = -INFINITY;
}

void Stalls::add(double positionMs, double nowMs)
{
    const double aheadMs = positionMs - nowMs;
    if (_isHeldUp && nowMs >= _stalls.back().beganAtMs + makesUpMs)
        restart();  // the line is slower for good: what comes as late as now is in time
    const double lateMs = _aheadMs - aheadMs;
    if (!_isHeldUp && lateMs <= shortestMs) {
        _aheadMs = std::max(_aheadMs, aheadMs);
        return;
    }
    std::erase_if(_stalls, [nowMs](const Stall& stall) { return nowMs >= stall.beganAtMs + rememberedMs; });
    if (_stalls.empty() || (!_isHeldUp && nowMs >= _stalls.back().beganAtMs + apartMs))
        _stalls.push_back({nowMs, 0});
    double& lengthMs = _stalls.back().lengthMs;
    lengthMs = std::max(lengthMs, lateMs);
    // Slow lines need a while to make up for it
    _isHeldUp = lateMs > lengthMs / 2;
    if (!_isHeldUp)
        _aheadMs = aheadMs;
}

double Stalls::expectedMs(double nowMs) const
{
    return reachedMs(2, nowMs - rememberedMs);
}

double Stalls::usualMs(double nowMs) const
{
    constexpr double latelyMs = 12'000;
    constexpr double longestMs = 2500;
    const double ms = reachedMs(3, nowMs - latelyMs);
    return ms <= longestMs ? ms : 0;
}

double Stalls::reachedMs(std::size_t times, double sinceMs) const
{
    std::array<double, 3> longestMs{};
    for (const auto& [beganAtMs, lengthMs] : _stalls) {
        if (beganAtMs <= sinceMs || lengthMs <= longestMs.back())
            continue;
        longestMs.back() = lengthMs;
        std::ranges::sort(longestMs, std::greater());
    }
    return longestMs[times - 1];
}

}  // namespace aulivo
