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
    if (_waiting.empty() || _waiting.front().end > _given - bytes)
        return;
    for (; !_waiting.empty() && _waiting.front().end <= _given - bytes; _waiting.pop_front()) {
        _arrived.push_back(_waiting.front());
        _arrived.back().tookMs = clock::now() - _arrived.back().givenAtMs;
    }
    while (_arrived.front().givenAtMs < _arrived.back().givenAtMs - rememberedMs || _arrived.size() > mostRemembered)
        _arrived.pop_front();
    learnWay(_arrived.back());
    learnRoom(_arrived.back());
}

double SendLog::delayMs() const
{
    return _waiting.empty() ? 0 : std::max(0.0, clock::now() - _waiting.front().givenAtMs - _wayMs);
}

bool SendLog::isStalled() const
{
    constexpr double longestPauseMs = 1000;  // of a network that is only slow
    return std::min(delayMs(), clock::now() - _movedAtMs) > longestPauseMs;
}

bool SendLog::hasRoomFor(std::int64_t bytes) const
{
    constexpr double leastRoom = 2400;  // for a packet beside the sound
    return static_cast<double>(_underWay + bytes) <= std::max(_room, leastRoom) && delayMs() < unsteadyMs;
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

/// No more bytes arrive in a time than the network carries. So those that were the quickest for as many as were
/// underway tell best what it does carry: others were held up by something else, as in unsteady wifi.
void SendLog::learnRoom(const Portion& arrived)
{
    constexpr double latelyMs = 1000;
    const double shortWaitMs = std::max(85.0, 0.2 * _wayMs);  // which nobody notices who talks with others
    if (static_cast<double>(arrived.underWay) < _room / 2 && arrived.tookMs < _wayMs + unsteadyMs)
        return;  // who sends little learns little

    const bool hasWaited = arrived.tookMs > _wayMs + shortWaitMs / 2;
    if (hasWaited)
        _filledAtMs = clock::now();
    if (!_filledAtMs || clock::now() - *_filledAtMs > latelyMs) {
        _room = std::max(_room, 2.0 * static_cast<double>(arrived.underWay));
        return;
    }
    const auto isLate = [&](const Portion& earlier) { return earlier.givenAtMs > arrived.givenAtMs - latelyMs; };
    const auto lately = _arrived | std::views::reverse | std::views::take_while(isLate);
    const double fits = std::ranges::max(lately, {}, &Portion::bytesPerMs).bytesPerMs() * (_wayMs + shortWaitMs);
    _room = hasWaited ? fits : std::max(_room, fits);
}

}  // namespace aulivo
