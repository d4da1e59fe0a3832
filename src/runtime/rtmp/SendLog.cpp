#include "runtime/rtmp/SendLog.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "runtime/time/Clock.h"

namespace aulivo {
namespace {

constexpr double unsteadyMs = 200;  // so much longer may bytes take in a network that is not full
constexpr double hardlyMs = 20;
constexpr double rememberedMs = 2500;  // what arrived in that time

/// Which nobody notices who talks with others.
double shortWaitMs(double wayMs)
{
    return std::max(85.0, 0.2 * wayMs);
}

}  // namespace

void SendLog::note(std::int64_t bytes)
{
    _given += bytes;
    _underWay += bytes;
    _waiting.push_back({.end = _given, .underWay = _underWay, .givenAtMs = clock::now()});
}

void SendLog::setWaiting(std::int64_t bytes)
{
    constexpr std::size_t mostRemembered = 1000;
    constexpr double longPauseMs = 100;
    constexpr double restMs = 125;  // in which most full networks get nearly empty

    const double now = clock::now();
    if (now > _restsAtMs + restMs)
        _restsAtMs = now + rememberedMs;
    const bool isSeenLate = now - std::exchange(_lookedAtMs, now) > longPauseMs;
    const double pauseMs = now - _movedAtMs;
    if (bytes < std::exchange(_underWay, bytes))
        _movedAtMs = now;
    const std::size_t known = _arrived.size();
    for (; !_waiting.empty() && _waiting.front().end <= _given - bytes; _waiting.pop_front()) {
        if (isSeenLate)
            continue;  // it may have been there for long
        Portion& arrived = _arrived.emplace_back(_waiting.front());
        arrived.tookMs = now - arrived.givenAtMs;
        arrived.pauseMs = std::min(pauseMs, arrived.tookMs);
    }
    if (_arrived.size() == known)
        return;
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
    constexpr double longestPauseMs = 500;  // of a network that is only slow
    return std::min(delayMs(), clock::now() - _movedAtMs) > longestPauseMs;
}

bool SendLog::hasRoomFor(std::int64_t bytes) const
{
    constexpr double leastRoom = 2400;  // for a packet beside the sound
    return static_cast<double>(_underWay + bytes) <= std::max(_room, leastRoom) && delayMs() < unsteadyMs &&
           clock::now() < _restsAtMs;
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
    double wayMs = _wayMs;
    if (many.bytesPerMs() > manyTimes * few.bytesPerMs())
        wayMs = std::max(wayMs, few.tookMs - static_cast<double>(few.underWay) / many.bytesPerMs());

    // What nothing undercuts is the way, unless it is a wait that lasts.
    const double leastMs = steadyMs().value_or(0);
    const double mayLastMs = mayHaveWaited(leastMs) ? unsteadyMs : hardlyMs;
    if (leastMs > wayMs + mayLastMs && leastMs < longestWayMs)
        wayMs = leastMs;
    setWay(std::min(wayMs, arrived.tookMs));
    if (arrived.tookMs < _wayMs + hardlyMs)
        _restsAtMs = clock::now() + rememberedMs;
}

/// The least that any took lately. None while that gets longer or shorter, as where sound alone is too much.
std::optional<double> SendLog::steadyMs() const
{
    const auto leastMs = [](auto&& some) { return std::ranges::min(some, {}, &Portion::tookMs).tookMs; };
    const auto half = static_cast<std::ptrdiff_t>(_arrived.size() / 2);
    const auto [least, most] = std::minmax({leastMs(_arrived | std::views::take(half + 1)),  //
                                            leastMs(_arrived | std::views::drop(half))});
    return most - least < shortWaitMs(_wayMs) / 7 ? std::optional(least) : std::nullopt;
}

/// Whether it may be for others underway that all took at least so long. Not if now and then there were fewer than the
/// network carries in that time, nor if there were always about as many, as where only sound is sent.
bool SendLog::mayHaveWaited(double leastMs) const
{
    constexpr double surely = 0.7;
    constexpr double packet = 1400;  // counts until all of it has arrived
    const double carriedPerMs = std::ranges::max(_arrived, {}, &Portion::bytesPerMs).bytesPerMs();
    const auto [few, many] = std::ranges::minmax(_arrived, {}, &Portion::underWay);
    const auto least = static_cast<double>(few.underWay);
    const auto most = static_cast<double>(many.underWay);
    return least > surely * carriedPerMs * leastMs - packet && most > least + packet / 2;
}

void SendLog::setWay(double ms)
{
    // A shorter one holds fewer bytes: after a stall that looked like a long way, too many would wait otherwise.
    if (ms < _roomWayMs) {
        _room *= (ms + shortWaitMs(ms)) / (_roomWayMs + shortWaitMs(_roomWayMs));
        _roomWayMs = ms;
    }
    _wayMs = ms;
}

/// No more bytes arrive in a time than the network carries. So those that were the quickest for as many as were
/// underway tell best what it does carry: others were held up by something else, as in unsteady wifi. That pauses, and
/// then brings much at once: it would be idle if no more were underway than else.
void SendLog::learnRoom(const Portion& arrived)
{
    constexpr double latelyMs = 1000;
    constexpr double packet = 1500;
    constexpr double mostOfAPause = 0.8;  // slow networks pause a little between any two packets
    const auto underWay = static_cast<double>(arrived.underWay);
    const double more = underWay + std::max(underWay, packet);
    if (more < _room && arrived.tookMs < _wayMs + unsteadyMs)
        return;  // who sends little learns little

    const bool hasWaited = arrived.tookMs > _wayMs + shortWaitMs(_wayMs) / 2;
    if (hasWaited)
        _filledAtMs = clock::now();
    const bool isFilled = _filledAtMs && clock::now() - *_filledAtMs < latelyMs;
    const auto isLate = [&](const Portion& earlier) { return earlier.givenAtMs > arrived.givenAtMs - latelyMs; };
    const auto lately = _arrived | std::views::reverse | std::views::take_while(isLate);
    const double carriedPerMs = std::ranges::max(lately, {}, &Portion::bytesPerMs).bytesPerMs();
    const double pauseMs = mostOfAPause * std::ranges::max(lately, {}, &Portion::pauseMs).pauseMs;
    const double waitMs = std::max(shortWaitMs(_wayMs), std::min(pauseMs, unsteadyMs));
    const double room = isFilled ? carriedPerMs * (_wayMs + waitMs) : more;
    if (hasWaited || room > _room) {
        _room = room;
        _roomWayMs = _wayMs;
    }
}

}  // namespace aulivo
