#include "runtime/rtmp/SendLog.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "runtime/time/Clock.h"

namespace aulivo {
namespace {

constexpr double unsteadyMs = 200;  // so much longer may bytes take in a network that is not full
constexpr double hardlyMs = 20;
constexpr std::int64_t headersOfAPacket = 52;
constexpr double rememberedMs = 2500;  // what arrived in that time
constexpr double longPauseMs = 100;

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
    _load += bytes + headersOfAPacket;
    _waiting.push_back({.end = _given, .load = _load, .underWay = _underWay, .givenAtMs = clock::now()});
}

void SendLog::setWaiting(std::int64_t bytes)
{
    constexpr std::size_t mostRemembered = 1000;
    constexpr double restMs = 125;            // in which most full networks get nearly empty
    constexpr double shortestHoldUpMs = 350;  // by a stall or a lost packet

    const double now = clock::now();
    if (now > _restsAtMs + restMs)
        _restsAtMs = now + rememberedMs;
    const bool isSeenLate = now - std::exchange(_lookedAtMs, now) > longPauseMs;
    const double pauseMs = now - _movedAtMs;
    if (bytes < _underWay && overduePauseMs() > shortestHoldUpMs)
        _heldUpUntilMs = now;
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
    const double oldestMs = delayOfOldestMs();
    if (_waiting.empty() || _waiting.front().givenAtMs >= _heldUpUntilMs)
        return oldestMs;
    // The oldest waited for the end of a stall. What is given next only waits for those that are left of that time.
    return std::clamp(static_cast<double>(_underWay) / carriedPerMs(&Portion::end) - _wayMs, 0.0, oldestMs);
}

double SendLog::delayOfOldestMs() const
{
    return _waiting.empty() ? 0 : std::max(0.0, clock::now() - _waiting.front().givenAtMs - _wayMs);
}

bool SendLog::isStalled() const
{
    constexpr double longestPauseMs = 500;  // of a network that is only slow
    return overduePauseMs() > longestPauseMs;
}

bool SendLog::hasRoomFor(std::int64_t bytes) const
{
    constexpr double leastRoom = 2400;     // for a packet beside the sound
    constexpr double longestWaitMs = 400;  // in a queue that looks like a way, as of a server that reads slowly
    return static_cast<double>(_underWay + bytes) <= std::max(_room, leastRoom) && overduePauseMs() < longPauseMs &&
           delayMs() < longestWaitMs && clock::now() < _restsAtMs;
}

double SendLog::overduePauseMs() const
{
    return std::min(delayOfOldestMs(), clock::now() - _movedAtMs);
}

void SendLog::learnWay(const Portion& arrived)
{
    constexpr double longestWayMs = 3000;
    double wayMs = std::max(_wayMs, wayOfFewMs(arrived));
    const double leastMs = std::min(leastBesideWaitingMs(), longestWayMs);
    if (leastMs > wayMs + hardlyMs)
        wayMs = leastMs;
    _wayMs = std::min(wayMs, arrived.tookMs);
    if (arrived.tookMs < _wayMs + hardlyMs)
        _restsAtMs = clock::now() + rememberedMs;
}

/// Bytes wait for those before them. So where many took no longer than few, the few were mostly on their way: at most
/// they waited for their share of the time of the many. 0 if that tells nothing, as where a stall held up all of them.
double SendLog::wayOfFewMs(const Portion& arrived) const
{
    constexpr double asLong = 0.8;  // networks are never quite steady
    constexpr double manyTimes = 3;
    if (arrived.givenAtMs < _heldUpUntilMs)
        return 0;
    const auto tookAsLong = [&](const Portion& earlier) {
        const auto [least, most] = std::minmax({earlier.tookMs, arrived.tookMs});
        return least >= asLong * most && earlier.givenAtMs >= _heldUpUntilMs;
    };
    const auto [few, many] = std::ranges::minmax(_arrived | std::views::reverse | std::views::take_while(tookAsLong),
                                                 {}, &Portion::bytesPerMs);
    if (many.bytesPerMs() <= manyTimes * few.bytesPerMs())
        return 0;
    return few.tookMs - static_cast<double>(few.underWay) / many.bytesPerMs();
}

/// What bytes take and don't wait for those before them is the way. It gets longer also where others fill the way back,
/// as a download does: confirmations wait there, and nothing that is sent. So what was given lately is carried once
/// more in mind. At first all that it took beyond the way is thought to be a wait. But if the network has had the time
/// to carry everything since, and it still takes as long, it isn't.
double SendLog::leastBesideWaitingMs() const
{
    constexpr double surely = 0.7;
    constexpr double latelyMs = 1500;       // longer than a network that got slower is thought to be as quick as before
    constexpr double shortestStallMs = 50;  // in which the network carried nothing
    const double surelyPerMs = surely * carriedPerMs(&Portion::load);
    const Portion& first = _arrived.front();
    double carriedAtMs = first.givenAtMs + std::max(0.0, first.tookMs - _wayMs);
    const auto cameLately = [](const Portion& each) { return each.arrivedAtMs() > clock::now() - latelyMs; };
    double leastMs = cameLately(first) ? first.arrivedAtMs() - carriedAtMs : std::numeric_limits<double>::infinity();
    std::int64_t load = first.load;
    for (const Portion& each : _arrived | std::views::drop(1)) {
        const double neededMs = static_cast<double>(each.load - std::exchange(load, each.load)) / surelyPerMs;
        const double stallMs = each.pauseMs > shortestStallMs ? each.pauseMs : 0;
        carriedAtMs = std::max(carriedAtMs, each.givenAtMs) + std::max(neededMs, stallMs);
        if (cameLately(each))
            leastMs = std::min(leastMs, each.arrivedAtMs() - carriedAtMs);
    }
    return leastMs;
}

/// The most that arrived in any short time lately, however long it was underway: the network carries that at least.
/// Not more than was given in as long: what something held up arrives at once.
double SendLog::carriedPerMs(std::int64_t Portion::* counted) const
{
    constexpr double latelyMs = 1000;
    constexpr double shortMs = 100;
    double most = 0;
    auto before = _arrived.rbegin();
    for (const Portion& last : _arrived | std::views::reverse) {
        if (last.arrivedAtMs() < clock::now() - latelyMs)
            break;
        most = std::max(most, last.bytesPerMs());
        while (before != _arrived.rend() && before->arrivedAtMs() > last.arrivedAtMs() - shortMs)
            ++before;
        if (before == _arrived.rend())
            continue;
        const double ms = std::max(last.arrivedAtMs() - before->arrivedAtMs(), last.givenAtMs - before->givenAtMs);
        most = std::max(most, static_cast<double>(last.*counted - (*before).*counted) / ms);
    }
    return most;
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
    const double pauseMs = mostOfAPause * std::ranges::max(lately, {}, &Portion::pauseMs).pauseMs;
    const double waitMs = std::max(shortWaitMs(_wayMs), std::min(pauseMs, unsteadyMs));
    const double room = isFilled ? carriedPerMs(&Portion::end) * (_wayMs + waitMs) : more;
    if (hasWaited || room > _room)
        _room = room;
}

}  // namespace aulivo
