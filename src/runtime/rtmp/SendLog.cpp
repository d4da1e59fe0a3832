#include "runtime/rtmp/SendLog.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "runtime/time/Clock.h"

namespace aulivo {
namespace {

constexpr double unsteadyMs = 200;  // so much longer may bytes take in a network that is not full

}  // namespace

void SendLog::note(std::int64_t bytes)
{
    _given += bytes;
    _underWay += bytes;
    _waiting.push_back({.end = _given, .underWay = _underWay, .givenAtMs = clock::now()});
}

void SendLog::setWaiting(std::int64_t bytes)
{
    constexpr double rememberedMs = 2500;  // a full network that is only sent sound gets empty in that time
    constexpr std::size_t mostRemembered = 1000;

    if (bytes < std::exchange(_underWay, bytes))
        _movedAtMs = clock::now();
    while (!_waiting.empty() && _waiting.front().end <= _given - bytes) {
        Portion portion = _waiting.front();
        _waiting.pop_front();
        portion.tookMs = clock::now() - portion.givenAtMs;
        _arrived.push_back(portion);
        while (_arrived.front().givenAtMs < portion.givenAtMs - rememberedMs || _arrived.size() > mostRemembered)
            _arrived.pop_front();
        learnWay(portion);
    }
}

double SendLog::delayMs() const
{
    return _waiting.empty() ? 0 : std::max(0.0, clock::now() - _waiting.front().givenAtMs - _wayMs);
}

/// How late bytes are shows only when they arrive, and by then many more are under way. But a network that was full
/// lately takes as many in a time as it did then.
double SendLog::expectedDelayMs() const
{
    const auto hasWaited = [this](const Portion& portion) { return portion.tookMs > _wayMs + unsteadyMs; };
    if (std::ranges::none_of(_arrived, hasWaited))
        return delayMs();
    const double bytesPerMs = std::ranges::max(_arrived, {}, &Portion::bytesPerMs).bytesPerMs();
    return std::max(delayMs(), static_cast<double>(_underWay) / bytesPerMs - _wayMs);
}

bool SendLog::isStalled() const
{
    constexpr double longestPauseMs = 1000;  // of a network that is only slow
    return std::min(delayMs(), clock::now() - _movedAtMs) > longestPauseMs;
}

void SendLog::learnWay(const Portion& arrived)
{
    constexpr double asLong = 0.8;  // networks are never quite steady
    constexpr double manyTimes = 3;
    constexpr double longestWayMs = 1500;

    // Bytes wait for those before them. So where many took no longer than few, the few were mostly on their way: at
    // most they waited for their share of the time of the many.
    const auto tookAsLong = [&](const Portion& earlier) {
        const auto [least, most] = std::minmax({earlier.tookMs, arrived.tookMs});
        return least >= asLong * most;
    };
    const auto [few, many] = std::ranges::minmax(_arrived | std::views::reverse | std::views::take_while(tookAsLong),
                                                 {}, &Portion::bytesPerMs);
    if (many.bytesPerMs() > manyTimes * few.bytesPerMs())
        _wayMs = std::max(_wayMs, few.tookMs - static_cast<double>(few.underWay) / many.bytesPerMs());

    // Pictures wait for a full network, and so it gets empty now and then. What nothing undercuts is the way, unless
    // the sound alone is too much: then each takes longer than the one before.
    const double leastMs = std::ranges::min(_arrived, {}, &Portion::tookMs).tookMs;
    const bool isGettingFuller = arrived.tookMs > _arrived.front().tookMs;
    if (leastMs > _wayMs + unsteadyMs && leastMs < longestWayMs && !isGettingFuller)
        _wayMs = leastMs;
    _wayMs = std::min(_wayMs, arrived.tookMs);
}

}  // namespace aulivo
