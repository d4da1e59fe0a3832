#include "runtime/media/playing/PlayLine.h"

#include <algorithm>
#include <utility>

namespace aulivo {
namespace {

/// Timestamps have 32 bits and begin again after 49 days: the nearest moment to the last one is meant.
double placeOf(std::uint32_t timestamp, double countedFromMs, std::optional<double> endMs)
{
    if (!endMs)
        return countedFromMs + timestamp;
    const auto last = static_cast<std::int64_t>(*endMs - countedFromMs);
    return countedFromMs +
           static_cast<double>(last + static_cast<std::int32_t>(timestamp - static_cast<std::uint32_t>(last)));
}

/// Not further from the other line than sound and picture ever lie from one another, unless one is still on its way to
/// the place that was asked for.
bool isPresent(double positionMs, const PlayLine::Progress& progress)
{
    const bool isOnItsWay =
        progress.soughtMs > 0 && std::min(positionMs, progress.endMs.value_or(0)) < progress.soughtMs;
    if (!progress.endMs || isOnItsWay)
        return true;
    return positionMs >= *progress.endMs - PlayLine::farthestApartMs &&
           positionMs <= *progress.endMs + progress.passedMs + PlayLine::farthestApartMs;
}

}  // namespace

void PlayLine::restart(std::optional<double> countedFromMs)
{
    forget([](const Unit&) { return true; });
    _countedFromMs = countedFromMs;
    _elseFromMs.reset();
    _endMs.reset();
    _replaces = _skipsRepeated = false;
}

void PlayLine::goBack()
{
    _endMs = _keptEndMs;
    _skipsRepeated = true;
    forget([this](const Unit& unit) { return unit.positionMs > endMs(); });
}

// Where it belongs

double PlayLine::place(std::uint32_t timestamp, const PlayLine& other, const Progress& progress)
{
    if (_skipsRepeated && _countedFromMs) {
        const double repeated = placeOf(timestamp, *_countedFromMs, progress.endMs);
        if (isKnown(repeated, progress.isLive))
            return repeated;
    }
    _skipsRepeated = false;
    _countedFromMs = chooseStartOfCount(timestamp, other, progress);
    const double position = placeOf(timestamp, *_countedFromMs, progress.endMs);
    if (std::exchange(_replaces, false))  // a stream that takes over brings its own for the time that is still held
        forget([&](const Unit& unit) { return unit.positionMs >= position; });
    constexpr double pauseMs = 1500;  // some send a picture only once a second
    if (!_endMs || position > *_endMs + pauseMs)
        _steadyFromMs = position;
    _endMs = position;
    return position;
}

/// Sound and picture may count from one start or each from its own, and who comes back counts from any number. What
/// neither goes on with its line nor follows the other one counts from now.
double PlayLine::chooseStartOfCount(std::uint32_t timestamp, const PlayLine& other, const Progress& progress)
{
    const auto& own = _countedFromMs;
    if (own && (_replaces || goesOn(placeOf(timestamp, *own, progress.endMs), progress)))
        return *own;
    const double fromNow = progress.endMs.value_or(0) + progress.passedMs - timestamp;
    if (!other._countedFromMs)
        return fromNow;
    const double position = placeOf(timestamp, *other._countedFromMs, progress.endMs);
    if (!goesOn(position, progress))
        return fromNow;
    if (isPresent(position, progress))
        return *other._countedFromMs;
    if (progress.isLive || own || position <= *progress.endMs)
        return fromNow;
    _elseFromMs = fromNow;
    return *other._countedFromMs;
}

/// Recordings come faster than they are played: whether nobody was to be heard or seen for a while, or sound and
/// picture count apart, shows when the other line goes on.
bool PlayLine::settleBreak(double otherMs)
{
    const auto elseFromMs = std::exchange(_elseFromMs, {});
    if (!elseFromMs || otherMs >= *_endMs - farthestApartMs)
        return false;
    const double tooFarMs = std::exchange(*_countedFromMs, *elseFromMs) - *elseFromMs;
    for (Unit& unit : _units)
        unit.positionMs -= tooFarMs;
    *_endMs -= tooFarMs;
    return true;
}

/// Time never runs backwards in a line.
bool PlayLine::goesOn(double positionMs, const Progress& progress) const
{
    constexpr double mostUnrestMs = 200;
    const bool isBack = _endMs && positionMs < *_endMs - mostUnrestMs;
    return !isBack && positionMs >= progress.earliestMs && positionMs <= progress.latestMs;
}

bool PlayLine::isKnown(double positionMs, bool isLive) const
{
    constexpr double farthestKeyFrameMs = 20'000;  // so far back may a live server have to go to find one
    return _endMs && positionMs <= *_endMs && (!isLive || positionMs > *_endMs - farthestKeyFrameMs);
}

// What is held

std::int64_t PlayLine::sizeOf(const Unit& unit)
{
    return static_cast<std::int64_t>(sizeof unit) + unit.body.capacity();
}

void PlayLine::hold(Unit unit)
{
    _heldBytes += sizeOf(unit);
    _units.push_back(std::move(unit));
}

PlayLine::Unit PlayLine::takeFirst()
{
    Unit unit = std::move(_units.front());
    _units.pop_front();
    _heldBytes -= sizeOf(unit);
    return unit;
}

void PlayLine::leaveOutBefore(double ms)
{
    forget([ms](const Unit& unit) { return unit.positionMs < ms; });
}

double PlayLine::lastKeyFrameMs(double untilMs) const
{
    const auto isMeant = [untilMs](const Unit& unit) { return unit.isKeyFrame && unit.positionMs <= untilMs; };
    const auto found = std::find_if(_units.rbegin(), _units.rend(), isMeant);
    return found == _units.rend() ? -INFINITY : found->positionMs;
}

template <class Predicate>
void PlayLine::forget(Predicate isMeant)
{
    std::erase_if(_units, [&](const Unit& unit) {
        const bool goes = !unit.isHeader && isMeant(unit);  // decoders may still need the headers
        _heldBytes -= goes ? sizeOf(unit) : 0;
        return goes;
    });
}

}  // namespace aulivo
