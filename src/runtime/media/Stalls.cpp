#include "runtime/media/Stalls.h"

#include <algorithm>

namespace aulivo {
namespace {

constexpr double rememberedMs = 30'000;
constexpr double burstRememberedMs = 10'000;
constexpr double longestBurstMs = 2500;  // a talk that waits for more is none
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
    if (std::isinf(_aheadMs))
        _lateAtMs = nowMs;  // the first ones may be a burst, too
    const double lateMs = _aheadMs - aheadMs;
    if (!_isHeldUp && lateMs <= shortestMs) {
        _aheadMs = std::max(_aheadMs, aheadMs);
        _inTimeAtMs = nowMs;
        return;
    }
    std::erase_if(_stalls, [nowMs](const Stall& stall) { return !isRecent(stall, nowMs); });
    if (_stalls.empty() || (!_isHeldUp && nowMs >= _stalls.back().beganAtMs + apartMs))
        _stalls.push_back({nowMs, 0, comesInBursts() && lateMs <= longestBurstMs});
    _lateAtMs = nowMs;
    double& lengthMs = _stalls.back().lengthMs;
    lengthMs = std::max(lengthMs, lateMs);
    // Slow lines need a while to make up for it
    _isHeldUp = lateMs > lengthMs / 2;
    if (!_isHeldUp)
        _aheadMs = aheadMs;
}

double Stalls::expectedMs(double nowMs) const
{
    return secondLongestMs(
        [&](const Stall& stall) { return isRecent(stall, nowMs) && (!stall.isBurst || comesInBursts()); });
}

double Stalls::burstMs(double nowMs) const
{
    return secondLongestMs([nowMs](const Stall& stall) { return isRecent(stall, nowMs) && stall.isBurst; });
}

/// The line hasn't run evenly since something came late.
bool Stalls::comesInBursts() const
{
    constexpr double atOnceMs = 500;  // also on lines that take a while for it
    return _inTimeAtMs - _lateAtMs < atOnceMs;
}

template <class Predicate>
double Stalls::secondLongestMs(Predicate isMeant) const
{
    double longestMs = 0;
    double nextMs = 0;
    for (const Stall& stall : _stalls) {
        if (!isMeant(stall))
            continue;
        nextMs = std::max(nextMs, std::min(longestMs, stall.lengthMs));
        longestMs = std::max(longestMs, stall.lengthMs);
    }
    return nextMs;
}

bool Stalls::isRecent(const Stall& stall, double nowMs)
{
    return nowMs < stall.beganAtMs + (stall.isBurst ? burstRememberedMs : rememberedMs);
}

}  // namespace aulivo
