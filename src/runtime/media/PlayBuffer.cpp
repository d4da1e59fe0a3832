#include "runtime/media/PlayBuffer.h"

#include <algorithm>

#include "runtime/media/MediaTag.h"
#include "runtime/time/Schedule.h"
#include "runtime/value/limits.h"

namespace aulivo {
namespace {

constexpr double shortestLastUnitMs = 100;     // a network's usual unrest is no trouble yet
constexpr double longestLastUnitMs = 2000;     // shared screens send few pictures
constexpr double farthestKeyFrameMs = 20'000;  // so far back may a server have to go to find one
constexpr double longestGapMs = 2000;          // that a live stream waits out
constexpr double catchUpSpeed = 1.05;          // hardly heard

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

}  // namespace

/// Servers send little ahead of time. Who sends without end gets only so much of it played.
void PlayBuffer::hold(Unit unit)
{
    if (_heldBytes + sizeOf(unit) > limits::streamBytes)
        return;
    _heldBytes += sizeOf(unit);
    _units.push_back(std::move(unit));
}

template <class Predicate>
void PlayBuffer::forget(Predicate isMeant)
{
    std::erase_if(_units, [&](const Unit& unit) {
        const bool goes = isMeant(unit);
        _heldBytes -= goes ? sizeOf(unit) : 0;
        return goes;
    });
}

void PlayBuffer::restart(double fromMs, Begin begin)
{
    _startMs = fromMs;
    _begin = begin;
    _countedFromMs = 0;
    forget([](const Unit& unit) { return !unit.isHeader; });  // decoders may still need the headers
    _endMs.reset();
    _isFilled = _isComplete = false;
    _replaces = _skipsRepeated = {};
    _speed = 1;
}

bool PlayBuffer::add(const RtmpMessage& message)
{
    auto unit = unitOf(message);
    if (!unit)
        return false;
    unit->positionMs = extend(message.timestamp);
    if (unit->isHeader) {
        hold(std::move(*unit));
        return false;
    }
    _skipsRepeated[unit->isVideo] = isRepeated(*unit);
    if (_skipsRepeated[unit->isVideo])
        return false;
    const bool isAnew = beginsAnew(*unit);
    if (isAnew) {
        restart();
        unit->positionMs = extend(message.timestamp);
    }
    replace(*unit);
    _isComplete = false;
    if (!_endMs)
        begin(*unit);
    if (unit->positionMs > *_endMs) {
        _lastUnitMs = std::clamp(unit->positionMs - *_endMs, shortestLastUnitMs, longestLastUnitMs);
        _endMs = unit->positionMs;
    }
    const bool isHeard = unit->isVideo || unit->positionMs >= _startedMs;
    if (isHeard)
        hold(std::move(*unit));
    return isAnew;
}

void PlayBuffer::setPaused(bool isPaused)
{
    _positionMs = positionMs();
    _setAtMs = Schedule::instance().now();
    _isPaused = isPaused;
}

PlayBuffer::Change PlayBuffer::update()
{
    _positionMs = positionMs();
    _setAtMs = Schedule::instance().now();
    if (!_endMs)
        return Change::None;
    if (!_isFilled) {
        _isFilled = _isComplete || *_endMs - _positionMs >= _fillMs;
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
    while (!_units.empty() && (_units.front().positionMs <= until || _units.front().isHeader)) {
        _heldBytes -= sizeOf(_units.front());
        due.push_back(std::move(_units.front()));
        _units.pop_front();
    }
    return due;
}

double PlayBuffer::positionMs() const
{
    if (!isRunning() || !_endMs)
        return _positionMs;
    const double latest = _isComplete ? *_endMs : *_endMs + _lastUnitMs;
    const double position = _positionMs + (Schedule::instance().now() - _setAtMs) * _speed;
    return std::max(_positionMs, std::min(position, latest));
}

double PlayBuffer::lengthMs() const
{
    return _endMs ? std::max(0.0, *_endMs - positionMs()) : 0;
}

std::optional<double> PlayBuffer::nextNeedMs(double aheadMs) const
{
    if (hasGapAhead())
        return positionMs();
    if (!_units.empty())
        return _units.front().positionMs - aheadMs;
    if (_endMs && !_isComplete)
        return *_endMs + _lastUnitMs;
    return {};
}

/// Timestamps have 32 bits and begin again after 49 days: the nearest moment to the last one is meant.
double PlayBuffer::extend(std::uint32_t timestamp) const
{
    if (!_endMs)
        return timestamp;
    const auto last = static_cast<std::int64_t>(*_endMs - _countedFromMs);
    return _countedFromMs +
           static_cast<double>(last + static_cast<std::int32_t>(timestamp - static_cast<std::uint32_t>(last)));
}

bool PlayBuffer::isRepeated(const Unit& unit) const
{
    return _skipsRepeated[unit.isVideo] && _endMs && unit.positionMs <= *_endMs &&
           unit.positionMs > *_endMs - farthestKeyFrameMs;
}

/// A publisher that comes back may count from any number.
bool PlayBuffer::beginsAnew(const Unit& unit) const
{
    constexpr double farthestApartMs = 5000;  // further than sound and picture ever lie from one another
    if (!_endMs || _replaces[unit.isVideo])
        return false;
    if (_isComplete)
        return positionMs() >= *_endMs || unit.positionMs < *_endMs - shortestLastUnitMs;
    return unit.positionMs < *_endMs - farthestApartMs;
}

/// Some servers count a stream's time from the place where they were asked to begin, not from the file's beginning.
bool PlayBuffer::isCountedFromStart(const Unit& unit) const
{
    constexpr double latestFirstMs = 1000;
    constexpr double closestStartMs = 2000;  // closer to the file's beginning, its first key frame explains the time
    return _begin == Begin::Play && unit.positionMs < latestFirstMs && _startMs > unit.positionMs + closestStartMs;
}

void PlayBuffer::begin(Unit& unit)
{
    if (isCountedFromStart(unit)) {
        _countedFromMs = _startMs;
        unit.positionMs += _startMs;
    }
    const bool isWithinReach = _startMs >= unit.positionMs && _startMs < unit.positionMs + farthestKeyFrameMs;
    _startedMs = isWithinReach ? _startMs : unit.positionMs;
    _positionMs = _startedMs;
    _endMs = unit.positionMs;
    _lastUnitMs = shortestLastUnitMs;
}

/// A stream that takes over brings its own sound and pictures for the time that is still held.
void PlayBuffer::replace(const Unit& unit)
{
    if (!std::exchange(_replaces[unit.isVideo], false))
        return;
    forget([&](const Unit& other) {
        return other.isVideo == unit.isVideo && !other.isHeader && other.positionMs >= unit.positionMs;
    });
}

bool PlayBuffer::hasGapAhead() const
{
    return _isLive && isRunning() && !_units.empty() && _units.front().positionMs > positionMs() + longestGapMs;
}

/// The time of what a live stream has missed has passed already. Some is left to gather a reserve again.
void PlayBuffer::skipGap()
{
    if (hasGapAhead())
        _positionMs = _units.front().positionMs - std::min(_fillMs, longestGapMs);
}

void PlayBuffer::catchUp()
{
    if (!_isLive || _maxMs <= 0 || _isComplete || _isPaused)
        return;
    if (lengthMs() > _maxMs && !skipAhead())
        _speed = catchUpSpeed;
    else if (lengthMs() <= std::min(_fillMs, _maxMs))
        _speed = 1;
}

/// To the newest place that leaves the wanted length in hand: pictures can only go on at a key frame, sound alone
/// anywhere. What decoders must know beforehand stays.
bool PlayBuffer::skipAhead()
{
    const bool hasPictures =
        std::ranges::any_of(_units, [](const Unit& unit) { return unit.isVideo && !unit.isHeader; });
    const auto found = std::find_if(_units.rbegin(), _units.rend(), [&](const Unit& unit) {
        const bool canGoOn = hasPictures ? unit.isKeyFrame : !unit.isHeader;
        return canGoOn && *_endMs - unit.positionMs >= _fillMs;
    });
    if (found == _units.rend() || found->positionMs <= _positionMs)
        return false;
    const double position = found->positionMs;
    forget([&](const Unit& unit) { return unit.positionMs < position && !unit.isHeader; });
    _positionMs = position;
    return lengthMs() <= _maxMs;
}

}  // namespace aulivo
