#include "runtime/media/PlayBuffer.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "runtime/media/MediaTag.h"
#include "runtime/time/Schedule.h"
#include "runtime/value/limits.h"

namespace aulivo {
namespace {

constexpr double shortestFillMs = 100;         // devices fetch sound in blocks, and each message holds some
constexpr double shortestLastUnitMs = 100;     // a network's usual unrest is no trouble yet
constexpr double longestLastUnitMs = 2000;     // shared screens send few pictures
constexpr double farthestKeyFrameMs = 20'000;  // so far back may a live server have to go to find one
constexpr double longestGapMs = 2000;          // that a live stream waits out
constexpr double catchUpSpeed = 1.05;          // hardly heard

// How far sound and picture of the same moment come apart
constexpr double usuallyApartMs = 200;
constexpr double farthestApartMs = 1500;  // further, and they don't count from the same start

/// None for messages that hold neither sound nor picture.
std::optional<PlayBuffer::Unit> unitOf(const RtmpMessage& message)
{
    if (message.type == RtmpMessage::Type::Video) {
        const auto tag = VideoTag::parse(message.body);
        if (!tag)
            return {};
        const bool isHeader = tag->content == VideoTag::Content::Header;
        return PlayBuffer::Unit{
            .isVideo = true, .isHeader = isHeader, .isKeyFrame = tag->isKeyFrame && !isHeader, .body = message.body};
    }
    const auto tag = AudioTag::parse(message.body);
    if (!tag)
        return {};
    return PlayBuffer::Unit{.isHeader = tag->isHeader, .body = message.body};
}

std::int64_t sizeOf(const PlayBuffer::Unit& unit)
{
    return static_cast<std::int64_t>(sizeof unit) + unit.body.capacity();
}

double now()
{
    return Schedule::instance().now();
}

}  // namespace

void PlayBuffer::setFillLength(double ms)
{
    _fillMs = std::max(ms, shortestFillMs);
}

/// Servers send little ahead of time. Who sends without end gets only so much of it played.
void PlayBuffer::hold(Unit unit)
{
    if (_heldBytes + sizeOf(unit) > limits::streamBytes)
        return;
    _heldBytes += sizeOf(unit);
    lineOf(unit).units.push_back(std::move(unit));
}

template <class Predicate>
void PlayBuffer::forget(Line& line, Predicate isMeant)
{
    std::erase_if(line.units, [&](const Unit& unit) {
        const bool goes = !unit.isHeader && isMeant(unit);  // decoders may still need the headers
        _heldBytes -= goes ? sizeOf(unit) : 0;
        return goes;
    });
}

void PlayBuffer::restart(double fromMs, Begin begin)
{
    _startMs = fromMs;
    _begin = begin;
    for (Line& line : _lines) {
        forget(line, [](const Unit&) { return true; });
        const bool isKnown = begin == Begin::Seek && line.countedFromMs;
        line = {.units = std::move(line.units),
                .countedFromMs = isKnown ? std::optional(*line.countedFromMs - _serverCountsFromMs) : std::nullopt};
    }
    _serverCountsFromMs = 0;
    _endMs.reset();
    _arrivedMs.reset();
    _apartMs = 0;
    _isFilled = _isComplete = false;
    _speed = 1;
}

void PlayBuffer::replaceFromNext()
{
    for (Line& line : _lines)
        line.replaces = true;
}

void PlayBuffer::skipRepeated()
{
    for (Line& line : _lines)
        line.skipsRepeated = true;
}

void PlayBuffer::add(const RtmpMessage& message)
{
    auto unit = unitOf(message);
    if (!unit)
        return;
    if (unit->isHeader)
        return hold(std::move(*unit));
    Line& line = lineOf(*unit);
    line.skipsRepeated = line.skipsRepeated && isRepeated(line, message.timestamp);
    if (line.skipsRepeated) {
        _arrivedMs = place(message.timestamp, *line.countedFromMs);
        return;
    }
    line.countedFromMs = startOfCount(line, message.timestamp);
    unit->positionMs = place(message.timestamp, *line.countedFromMs);
    _arrivedMs = unit->positionMs;
    if (std::exchange(line.replaces, false))
        replace(line, unit->positionMs);
    Line& other = _lines[!unit->isVideo];
    checkBreak(other, unit->positionMs);

    const bool hasEnded = std::exchange(_isComplete, false) && positionMs() >= endMs();
    if (!_endMs || hasEnded)
        begin(unit->positionMs);
    waitFor(line, *unit);
    extendTo(unit->positionMs, other);
    line.endMs = unit->positionMs;
    if (unit->isVideo || unit->positionMs >= _startMs)
        hold(std::move(*unit));
}

// Where it belongs

/// Sound and picture may count from one start or each from its own, and who comes back counts from any number. What
/// neither goes on with its line nor follows the other one counts from now.
double PlayBuffer::startOfCount(Line& line, std::uint32_t timestamp)
{
    const auto& own = line.countedFromMs;
    const auto& other = _lines[&line == &_lines.front()].countedFromMs;
    if (!own && !other)
        return _serverCountsFromMs = isCountedFromStart(timestamp) ? _startMs : 0;
    if (own && (line.replaces || goesOn(line, place(timestamp, *own))))
        return *own;
    const double passedMs = _isLive ? now() - _receivedAtMs : 0;
    const double fromNow = endMs() + passedMs - timestamp;
    if (!other || !goesOn(line, place(timestamp, *other)))
        return fromNow;
    const double position = place(timestamp, *other);
    const bool mayFollowBreak = !_isLive && !own && position > endMs();
    if (!isPresent(position) && mayFollowBreak)
        line.elseFromMs = fromNow;
    return isPresent(position) || mayFollowBreak ? *other : fromNow;
}

/// Recordings come faster than they are played: whether nobody was to be heard or seen for a while, or sound and
/// picture count apart, shows when the other line goes on.
void PlayBuffer::checkBreak(Line& begun, double otherMs)
{
    const auto elseFromMs = std::exchange(begun.elseFromMs, {});
    if (!elseFromMs || otherMs >= *begun.endMs - farthestApartMs)
        return;
    const double tooFarMs = std::exchange(*begun.countedFromMs, *elseFromMs) - *elseFromMs;
    for (Unit& unit : begun.units)
        unit.positionMs -= tooFarMs;
    *begun.endMs -= tooFarMs;
    _endMs = std::max(*begun.endMs, otherMs);
}

/// Some servers count a stream's time from the place where they were asked to begin, not from the file's beginning.
bool PlayBuffer::isCountedFromStart(std::uint32_t timestamp) const
{
    constexpr double latestFirstMs = 1000;
    constexpr double closestStartMs = 2000;  // closer to the file's beginning, its first key frame explains the time
    return _begin == Begin::Play && timestamp < latestFirstMs && _startMs > timestamp + closestStartMs;
}

/// Timestamps have 32 bits and begin again after 49 days: the nearest moment to the last one is meant.
double PlayBuffer::place(std::uint32_t timestamp, double countedFromMs) const
{
    if (!_endMs)
        return countedFromMs + timestamp;
    const auto last = static_cast<std::int64_t>(*_endMs - countedFromMs);
    return countedFromMs +
           static_cast<double>(last + static_cast<std::int32_t>(timestamp - static_cast<std::uint32_t>(last)));
}

/// Time never runs backwards in a line, and nothing comes before it was sent, however much comes at once after a stall.
/// One that has come too late for a while belongs to another time.
bool PlayBuffer::goesOn(const Line& line, double positionMs) const
{
    constexpr double mostUnrestMs = 200;
    constexpr double certainAfterMs = 1000;
    const bool isBack = line.endMs && positionMs < *line.endMs - mostUnrestMs;
    const bool isTooEarly = _isLive && positionMs > now() + _newestMs + farthestApartMs;
    const bool isTooLate = _isLive && positionMs < endMs() - latestMs();
    return !isBack && !isTooEarly && !(isTooLate && line.lateSinceMs && now() - *line.lateSinceMs > certainAfterMs);
}

/// Not further from the other line than sound and picture ever lie from one another, unless one is still on its way to
/// the place that was asked for.
bool PlayBuffer::isPresent(double positionMs) const
{
    const double passedMs = _isLive ? now() - _receivedAtMs : 0;
    const bool isOnItsWay = _startMs > 0 && std::min(positionMs, endMs()) < _startMs;
    return !_endMs || isOnItsWay ||
           (positionMs >= *_endMs - farthestApartMs && positionMs <= *_endMs + passedMs + farthestApartMs);
}

bool PlayBuffer::isRepeated(const Line& line, std::uint32_t timestamp) const
{
    if (!line.endMs || !line.countedFromMs)
        return false;
    const double position = place(timestamp, *line.countedFromMs);
    return position <= *line.endMs && (!_isLive || position > *line.endMs - farthestKeyFrameMs);
}

/// A stream that takes over brings its own sound and pictures for the time that is still held.
void PlayBuffer::replace(Line& line, double fromMs)
{
    forget(line, [&](const Unit& unit) { return unit.positionMs >= fromMs; });
}

// The clock

void PlayBuffer::setPaused(bool isPaused)
{
    setPosition(positionMs());
    _isPaused = isPaused;
}

void PlayBuffer::setPosition(double ms)
{
    _positionMs = ms;
    _setAtMs = now();
}

void PlayBuffer::begin(double ms)
{
    _beginMs = std::max(_startMs, ms);
    setPosition(_beginMs);
    _endMs = ms;
    _newestMs = ms - now();
    _lastUnitMs = shortestLastUnitMs;
    _isFilled = false;
}

void PlayBuffer::extendTo(double ms, const Line& other)
{
    constexpr double remembered = 0.999;                                    // for some ten seconds
    const double otherMs = other.replaces ? ms : other.endMs.value_or(ms);  // its new end isn't known yet
    const double behindMs = std::clamp(otherMs - ms, 0.0, farthestApartMs);
    _apartMs = _isLive ? std::max(behindMs, _apartMs * remembered) : 0;
    _receivedAtMs = now();
    _newestMs = std::max(_newestMs, ms - now());
    if (ms <= *_endMs)
        return;
    _lastUnitMs = std::clamp(ms - *_endMs, shortestLastUnitMs, longestLastUnitMs);
    _endMs = ms;
}

/// What comes late on a live stream hasn't been missed: the clock goes back, and from then on the like of it is in
/// time. Nobody stops speaking for a few late pictures.
void PlayBuffer::waitFor(Line& line, const Unit& unit)
{
    constexpr double neededAheadMs = 50;  // to decode it, and to hand it to a device
    constexpr double certainAfterMs = 500;
    const double latest = unit.positionMs - (_isFilled ? neededAheadMs : 0);
    if (!_isLive || _isPaused || positionMs() <= latest || unit.positionMs < _startMs)
        return line.lateSinceMs.reset();
    if (!line.lateSinceMs)
        line.lateSinceMs = now();
    const bool isUsual = !unit.isVideo || now() - *line.lateSinceMs >= certainAfterMs;
    if (isUsual && unit.positionMs >= *_endMs - latestMs())
        setPosition(std::max(_startMs, latest));
}

/// So far behind the newest may lie what is still worth hearing.
double PlayBuffer::latestMs() const
{
    return std::max({farthestApartMs, _maxMs, _patienceMs});
}

PlayBuffer::Change PlayBuffer::update()
{
    setPosition(positionMs());
    if (!_endMs)
        return Change::None;
    if (!_isFilled) {
        _isFilled = _isComplete || playableEndMs() - _positionMs >= _fillMs;
        skipGap();
        return _isFilled ? Change::Filled : Change::None;
    }
    if (!_isComplete && !_isPaused && _positionMs >= *_endMs + _lastUnitMs) {
        _isFilled = false;
        return Change::RanDry;
    }
    skipGap();
    catchUp();
    return Change::None;
}

std::vector<PlayBuffer::Unit> PlayBuffer::take(double aheadMs)
{
    const double until = positionMs() + aheadMs;
    std::vector<Unit> due;
    for (Line& line : _lines) {
        while (!line.units.empty() && (line.units.front().isHeader || line.units.front().positionMs <= until))
            due.push_back(takeNext(line));
    }
    return due;
}

std::vector<PlayBuffer::Unit> PlayBuffer::takePicture()
{
    auto& [sounds, pictures] = _lines;
    std::vector<Unit> taken;
    if (sounds.units.empty())  // its place would look like a gap
        return taken;
    while (!pictures.units.empty() && (taken.empty() || taken.back().isHeader))
        taken.push_back(takeNext(pictures));
    return taken;
}

PlayBuffer::Unit PlayBuffer::takeNext(Line& line)
{
    Unit unit = std::move(line.units.front());
    line.units.pop_front();
    _heldBytes -= sizeOf(unit);
    return unit;
}

bool PlayBuffer::hasUnits() const
{
    return std::ranges::any_of(_lines, [](const Line& line) { return !line.units.empty(); });
}

double PlayBuffer::positionMs() const
{
    if (!isRunning() || !_endMs)
        return _positionMs;
    const double latest = _isComplete ? *_endMs : *_endMs + _lastUnitMs;
    const double position = _positionMs + (now() - _setAtMs) * _speed;
    return std::max(_positionMs, std::min(position, latest));
}

double PlayBuffer::lengthMs() const
{
    return _endMs ? std::max(0.0, playableEndMs() - positionMs()) : 0;
}

/// Up to where sound and picture are there, also when one of them always comes later.
double PlayBuffer::playableEndMs() const
{
    return *_endMs - std::max(0.0, _apartMs - usuallyApartMs);
}

std::optional<double> PlayBuffer::nextNeedMs(double aheadMs) const
{
    if (hasGapAhead())
        return positionMs();
    if (const auto next = nextUnitMs())
        return *next - aheadMs;
    if (_endMs && !_isComplete)
        return *_endMs + _lastUnitMs;
    return {};
}

std::optional<double> PlayBuffer::nextUnitMs() const
{
    std::optional<double> next;
    for (const Line& line : _lines) {
        if (!line.units.empty())
            next = std::min(next.value_or(INFINITY), line.units.front().positionMs);
    }
    return next;
}

bool PlayBuffer::hasGapAhead() const
{
    return _isLive && isRunning() && nextUnitMs() > positionMs() + longestGapMs;
}

/// The time of what a live stream has missed has passed already. Some is left to gather a reserve again.
void PlayBuffer::skipGap()
{
    if (hasGapAhead())
        setPosition(*nextUnitMs() - std::min(_fillMs, longestGapMs));
}

// What is left out

void PlayBuffer::catchUp()
{
    if (!_isLive || _maxMs <= 0 || _isComplete || _isPaused)
        return;
    if (lengthMs() > std::max(_maxMs, _patienceMs))
        skipAhead();
    if (lengthMs() > _maxMs)
        _speed = catchUpSpeed;
    else if (lengthMs() <= std::min(_fillMs, _maxMs))
        _speed = 1;
}

/// To the newest place that leaves the wanted length in hand: pictures can only go on at a key frame, sound alone
/// anywhere. What decoders must know beforehand stays.
void PlayBuffer::skipAhead()
{
    // Who is patient has a bad line, and needs a reserve for its next stall.
    const double keptMs = std::max(_fillMs, _patienceMs / 2);
    const auto isPicture = [](const Unit& unit) { return !unit.isHeader; };
    auto& pictures = _lines.back().units;
    const bool hasPictures = std::ranges::any_of(pictures, isPicture);
    auto& units = hasPictures ? pictures : _lines.front().units;
    const auto found = std::find_if(units.rbegin(), units.rend(), [&](const Unit& unit) {
        const bool canGoOn = hasPictures ? unit.isKeyFrame : !unit.isHeader;
        return canGoOn && playableEndMs() - unit.positionMs >= keptMs;
    });
    if (found == units.rend() || found->positionMs <= _positionMs)
        return;
    const double position = found->positionMs;
    for (Line& line : _lines)
        forget(line, [&](const Unit& unit) { return unit.positionMs < position; });
    setPosition(position);
}

}  // namespace aulivo
