#include "net/video/Backlog.h"

#include <algorithm>
#include <utility>

namespace aulivo {

void Backlog::restart()
{
    _sentAheadMs.reset();
    _laterMs = 0;
    _isGrowing = false;
}

void Backlog::add(double sentToMs, double nowMs)
{
    constexpr double remembered = 0.95;  // what stays late for good, as behind another way, is in time after a while
    constexpr double noticeableMs = 300;
    constexpr double usualUnrestMs = 50;
    const double aheadMs = sentToMs - nowMs;
    const double laterMs = _sentAheadMs.value_or(aheadMs) - aheadMs;
    _sentAheadMs = aheadMs;
    _lateMs = std::max(0.0, _lateMs * remembered + laterMs);
    // Servers that leave out pictures let it shrink now and then
    const double latelyMs = std::exchange(_laterMs, laterMs) + laterMs;
    _isGrowing = _lateMs > noticeableMs && latelyMs > usualUnrestMs;
}

}  // namespace aulivo
