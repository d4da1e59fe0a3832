#include "runtime/media/streams/Supply.h"

#include <algorithm>
#include <cmath>

#include "runtime/time/Clock.h"

namespace aulivo {
namespace {

constexpr double firstMs = 200;  // until it is known where the server begins
constexpr double leastChangeMs = 200;
constexpr double mostAtOnceMs = 4000;  // the line may falter the next moment

}  // namespace

void Supply::restart(double fromMs)
{
    _began.reset();
    _heardAtMs = clock::now();
    _wantedMs = _arrivedMs = fromMs;
    _askedToMs = 0;
}

void Supply::arrived(double placeMs, double positionMs)
{
    judgeBeginning(placeMs, positionMs);
    judgeLine(placeMs);
    _arrivedMs = placeMs;
    _heardAtMs = clock::now();
}

/// The server doesn't say from where it counts: what it sends shows that.
void Supply::judgeBeginning(double placeMs, double positionMs)
{
    constexpr double certainlyApartMs = 2000;  // sound and picture are not always side by side
    constexpr double usualSurplusMs = 3000;
    const bool countsOn = !_began && _formerMs > firstMs && _toldMs >= _formerMs;  // nothing came for less
    if (countsOn) {
        _began = {_arrivedMs - _formerMs, clock::now(), placeMs};
    } else if (!_began || placeMs < _arrivedMs - certainlyApartMs) {
        // Who had nothing to send before may have counted all the time, unless this is more than was asked for by then.
        const double askedForMs = _wantedMs + clock::now() - _heardAtMs + _toldMs;
        const bool mayHaveCounted = placeMs > _wantedMs + certainlyApartMs && placeMs <= askedForMs + usualSurplusMs;
        _began = {mayHaveCounted ? positionMs : placeMs, clock::now(), placeMs};
        _askedToMs = 0;
    }
    const double farthestMs = std::max({positionMs + _aheadMs, _began->sentFromMs, _askedToMs});
    if (placeMs > farthestMs + usualSurplusMs)  // it counts from the place that was asked for
        _began->placeMs = std::max(_began->placeMs, _wantedMs);
}

/// Where much comes at once, it is the way to the server that takes time, and more may be underway.
void Supply::judgeLine(double placeMs)
{
    constexpr double momentMs = 50;
    constexpr double slowMs = 150;
    const double passedMs = clock::now() - _flow.atMs;
    if (placeMs - _flow.placeMs < _atOnceMs / 2 && passedMs <= slowMs)
        return;
    const bool isNewRound = clock::now() - _heardAtMs > momentMs;
    if (!isNewRound && passedMs <= momentMs)
        _atOnceMs = std::min(2 * _atOnceMs, mostAtOnceMs);
    else if (!isNewRound && passedMs > slowMs)
        _atOnceMs = leastAtOnceMs;
    _flow = {placeMs, clock::now()};
}

std::optional<std::uint32_t> Supply::order(double positionMs, double aheadMs, double reserveMs)
{
    constexpr double leastPatienceMs = 500;
    constexpr double certainAfterMs = 1000;
    const double silentMs = clock::now() - _heardAtMs;
    _aheadMs = aheadMs;
    if (!_began && silentMs < std::clamp(_arrivedMs - positionMs, leastPatienceMs, certainAfterMs)) {
        _lackedAtMs = clock::now();
        return change(firstMs);
    }
    const double neededMs = positionMs + leastAtOnceMs;
    if (_askedToMs < neededMs)
        _lackedAtMs = clock::now();
    // Who sends nothing for so long counts on as before the rest, and has sent all that it was asked for then.
    const Beginning began = _began.value_or(Beginning{_arrivedMs - _formerMs, clock::now()});
    // Where nobody speaks or moves for a while, nothing comes: what lies behind that is wanted in time, too.
    constexpr double longestRoundMs = 700;
    constexpr double doublesInMs = 200;
    const double gapMs = silentMs > longestRoundMs ? 1000 * std::exp2((silentMs - longestRoundMs) / doublesInMs) : 0;
    // Who is told less than has been sent already sleeps for so long, whatever he is told meanwhile. Only what has been
    // asked for into a silence is taken back.
    _askedToMs = std::min(_askedToMs, _arrivedMs + mostAtOnceMs);
    _askedToMs = std::max(_askedToMs, std::min(_arrivedMs + _atOnceMs + gapMs, positionMs + aheadMs));
    _askedToMs = std::max(_askedToMs, std::min(_arrivedMs + _atOnceMs / 4, positionMs + reserveMs));
    if (_answeredMs > _heardAtMs)  // nothing is underway
        _askedToMs = std::max(_askedToMs, neededMs);
    const double reachedMs = began.placeMs + clock::now() - began.atMs;
    return change(std::max(0.0, _askedToMs - reachedMs));
}

void Supply::answered(double askedAtMs, bool isAwake)
{
    _answeredMs = askedAtMs;
    _isAwake = isAwake;
}

bool Supply::isNothingToCome() const
{
    constexpr double longestPauseMs = 500;
    return _answeredMs > std::max(_heardAtMs + longestPauseMs, _lackedAtMs);
}

bool Supply::isInVain() const
{
    constexpr double longestOutageMs = 8000;
    return clock::now() > std::max(_heardAtMs, _lackedAtMs) + longestOutageMs;
}

bool Supply::mayBeginLate() const
{
    constexpr double latestMs = 3000;
    return !_isAwake && _answeredMs < _heardAtMs + latestMs;
}

std::optional<std::uint32_t> Supply::change(double lengthMs)
{
    if (std::abs(lengthMs - _toldMs) < leastChangeMs)
        return {};
    _toldMs = lengthMs;
    return static_cast<std::uint32_t>(lengthMs);
}

}  // namespace aulivo
