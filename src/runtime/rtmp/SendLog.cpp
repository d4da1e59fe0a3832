#include "runtime/rtmp/SendLog.h"

#include <algorithm>

#include "runtime/time/Clock.h"

namespace aulivo {

void SendLog::note(std::int64_t bytes)
{
    _given += bytes;
    _underWay += bytes;
    _waiting.push_back({.end = _given, .underWay = _underWay, .givenAtMs = clock::now()});
}

void SendLog::setWaiting(std::int64_t bytes)
{
    _underWay = bytes;
    while (!_waiting.empty() && _waiting.front().end <= _given - bytes) {
        Portion portion = _waiting.front();
        _waiting.pop_front();
        portion.arrivedAtMs = clock::now();
        learnWay(portion);
    }
}

double SendLog::delayMs() const
{
    return _waiting.empty() ? 0 : std::max(0.0, clock::now() - _waiting.front().givenAtMs - _wayMs);
}

/// Bytes wait for those before them. So where many took no longer than few, the few were mostly on their way: at most
/// they waited for their share of the time of the many.
void SendLog::learnWay(const Portion& arrived)
{
    constexpr double rememberedMs = 2000;
    constexpr std::size_t mostRemembered = 300;
    constexpr std::int64_t manyTimes = 3;
    constexpr double asLong = 0.8;  // networks are never quite steady

    std::erase_if(_arrived, [&](const Portion& earlier) {
        const bool hadWaited = arrived.tookMs() < asLong * earlier.tookMs();
        return hadWaited || earlier.arrivedAtMs < arrived.arrivedAtMs - rememberedMs;
    });
    if (_arrived.size() >= mostRemembered)
        _arrived.pop_front();
    _wayMs = std::min(_wayMs, arrived.tookMs());
    for (const Portion& other : _arrived) {
        const auto& [few, many] =
            std::minmax(arrived, other, [](const Portion& a, const Portion& b) { return a.underWay < b.underWay; });
        if (many.underWay < manyTimes * few.underWay || many.tookMs() < asLong * few.tookMs())
            continue;
        const double mostWaitedMs =
            many.tookMs() * static_cast<double>(few.underWay) / static_cast<double>(many.underWay);
        _wayMs = std::max(_wayMs, std::min(arrived.tookMs(), few.tookMs() - mostWaitedMs));
    }
    _arrived.push_back(arrived);
}

}  // namespace aulivo
