#include "runtime/media/playing/PlayBuffer.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "runtime/media/codecs/MediaTag.h"
#include "runtime/time/Clock.h"
#include "runtime/value/limits.h"

namespace aulivo {
namespace {

constexpr double shortestFillMs = 100;      // devices fetch sound in blocks, and each message holds some
constexpr double shortestLastUnitMs = 100;  // a network's usual unrest is no trouble yet
constexpr double longestLastUnitMs = 2000;  // shared screens send few pictures

/// None for messages that hold neither sound nor picture.
std::optional<PlayBuffer::Unit> unitOf(const RtmpMessage& message)
{
    if (message.type == RtmpMessage::Type::Video) {
        const auto tag = VideoTag::parse(message.body);
        if (!tag)
            return {};
        const bool isHeader = tag->content == VideoTag::Content::Header;
        return PlayBuffer::Unit{.isVideo = true,
                                .isHeader = isHeader,
                                .isKeyFrame = tag->isKeyFrame && !isHeader,
                                .seenLaterMs = std::clamp<double>(tag->compositionMs, 0, longestLastUnitMs),
                                .body = message.body};
    }
    const auto tag = AudioTag::parse(message.body);
    if (!tag)
        return {};
    return PlayBuffer::Unit{.isHeader = tag->isHeader, .body = message.body};
}

}  // namespace

void PlayBuffer::setFillLength(double ms)
{
    _fillMs = std::max(ms, shortestFillMs);
}

void PlayBuffer::restart(double fromMs, Cause cause)
{
    const double standsAtMs = positionMs();
    _soughtMs = fromMs;
    _expected.steer(fromMs, _isPaused ? 0 : 1);
    _timestamps.restart(cause);
    _lateness.noneTooLate();
    for (PlayLine& line : _lines)
        line.leaveOut([](const Unit&) { return true; });
    _endMs.reset();
    _gatheredFromMs.reset();
    _arrivedMs.reset();
    _silentFromMs.reset();
    _isFilled = _isComplete = false;
    steer(standsAtMs);
}

void PlayBuffer::replaceFromNext()
{
    _timestamps.replaceFromNext(_isLive);
    _lateness.forgetHabits();  // the new one begins earlier
}

void PlayBuffer::keepPlace()
{
    _timestamps.keepPlace();
    _arrivedMs.reset();
}

void PlayBuffer::goBack()
{
    const double standsAtMs = positionMs();
    _timestamps.goBack();
    for (const bool isVideo : {false, true}) {
        const double endMs = _timestamps.endMs(isVideo);
        _lines[isVideo].leaveOut([endMs](const Unit& unit) { return unit.positionMs > endMs; });
    }
    _endMs = _picturesToMs = _timestamps.endMs();
    _arrivedMs.reset();
    _isComplete = false;
    // It may have run into the gap: should there be something after all, it goes back for that.
    _silentFromMs = standsAtMs > *_endMs ? _endMs : std::nullopt;
    steer(standsAtMs);
}

void PlayBuffer::setComplete(bool isComplete)
{
    endSilence(INFINITY);
    _isComplete = isComplete;
}

void PlayBuffer::add(const RtmpMessage& message)
{
    auto unit = unitOf(message);
    if (!unit)
        return;
    if (unit->isHeader)
        return hold(std::move(*unit));
    const auto place = _timestamps.place(unit->isVideo, message.timestamp, progress(unit->isVideo), unit->isKeyFrame);
    _arrivedMs = unit->positionMs = place.ms;
    if (place.isRepeated)
        return;
    if (place.replaces)
        _lines[unit->isVideo].leaveOut([&](const Unit& held) { return held.positionMs >= place.ms; });
    if (place.otherTooLateMs) {
        _lines[!unit->isVideo].moveBack(*place.otherTooLateMs);
        _endMs = _timestamps.endMs();
    }
    if (place.undoesJump) {
        _lines[unit->isVideo].moveBackTo(place.ms);
        _endMs = _picturesToMs = _timestamps.endMs();
    }

    endSilence(place.ms);
    const bool hasEnded = std::exchange(_isComplete, false) && positionMs() >= endMs();
    if (!_endMs || hasEnded)
        begin(place.ms);
    waitFor(*unit);
    extendTo(place.ms);
    if (!_isFilled)
        _gatheredFromMs = std::min(_gatheredFromMs.value_or(place.ms), place.ms);
    _picturesToMs = std::max(_picturesToMs, place.ms + unit->seenLaterMs);
    _lateness.add(unit->isVideo, place.ms, clock::now());
    if (unit->isVideo || place.ms >= _soughtMs)
        hold(std::move(*unit));
}

/// Servers send little ahead of time. Who sends without end gets only so much of it played.
void PlayBuffer::hold(Unit unit)
{
    if (heldBytes() + PlayLine::sizeOf(unit) <= limits::streamBytes)
        _lines[unit.isVideo].hold(std::move(unit));
}

/// Nothing comes before it was sent, however much comes at once after a stall. Sound or pictures that have come too
/// late for a while have gone to another time.
Timestamps::Progress PlayBuffer::progress(bool isVideo) const
{
    constexpr double certainAfterMs = 1000;
    Timestamps::Progress progress{
        .isLive = _isLive, .soughtMs = _soughtMs, .playedToMs = positionMs(), .endMs = _endMs};
    if (!_isLive || !_endMs)
        return progress;
    progress.passedMs = clock::now() - _receivedAtMs;
    progress.latestMs = _lateness.newestMs(clock::now()) + Timestamps::farthestApartMs;
    if (_lateness.tooLateForMs(isVideo, clock::now()) > certainAfterMs)
        progress.earliestMs = *_endMs - _course.farthestBackMs();
    return progress;
}

// The clock

void PlayBuffer::setPaused(bool isPaused)
{
    _expected.steer(_expected.positionMs(), isPaused ? 0 : 1);
    _isPaused = isPaused;
    keepInTime();
}

/// Nothing else sets the clock.
void PlayBuffer::steer(double toMs)
{
    const double speed = isKeptInTime() ? _course.speed(viewFrom(toMs)) : 1;
    _clock->steer(toMs, isRunning() ? speed : 0);
}

/// From where the clock is, unless a live stream has missed something or holds too much.
void PlayBuffer::keepInTime()
{
    const double fromMs = positionMs();
    const auto skippedToMs = isKeptInTime() ? _course.placeToSkipTo(viewFrom(fromMs)) : std::nullopt;
    if (skippedToMs)
        leaveOutBefore(*skippedToMs);
    steer(skippedToMs.value_or(fromMs));
}

LiveCourse::View PlayBuffer::viewFrom(double positionMs) const
{
    return {.positionMs = positionMs,
            .speed = std::max(1.0, _clock->speed()),
            .fillMs = _fillMs,
            .endMs = endMs(),
            .soundEndMs = _timestamps.endMs(false),
            .nextMs = nextUnitMs(),
            .isComplete = _isComplete};
}

void PlayBuffer::begin(double ms)
{
    constexpr double latestFirstMs = 20'000;  // what begins later counts from another time than its recording
    // Where a recording has nothing for the place that was asked for, its silence is heard, too.
    const bool isInGap = !_isLive && !_endMs && ms > _soughtMs && (_soughtMs > 0 || ms < latestFirstMs);
    _beginMs = isInGap ? std::min(ms, _expected.positionMs()) : std::max(_soughtMs, ms);
    _endMs = _picturesToMs = ms;
    _lateness.restart();
    _lastUnitMs = shortestLastUnitMs;
    _isFilled = false;
    steer(_beginMs);
}

void PlayBuffer::goOnInSilence()
{
    if (!_endMs)
        begin(_expected.positionMs());
    if (!isSilent())
        _silentFromMs = positionMs();
    _arrivedMs.reset();  // whatever it was on its way to
    keepInTime();
}

void PlayBuffer::goBackInSilence(double toMs)
{
    if (isSilent())
        steer(std::clamp(toMs, *_silentFromMs, positionMs()));
}

/// What comes for a time that has passed already was only late: nothing of it is missed.
void PlayBuffer::endSilence(double ms)
{
    goBackInSilence(ms);
    const double standsAtMs = positionMs();
    if (std::exchange(_silentFromMs, {}))
        steer(standsAtMs);
}

void PlayBuffer::extendTo(double ms)
{
    _receivedAtMs = clock::now();
    if (ms <= *_endMs)
        return;
    _lastUnitMs = std::clamp(ms - *_endMs, shortestLastUnitMs, longestLastUnitMs);
    _endMs = ms;
}

/// What comes late on a live stream is heard all the same: the clock goes back, and from then on the like of it is in
/// time.
void PlayBuffer::waitFor(const Unit& unit)
{
    const double dueMs = unit.positionMs - (_isFilled ? LiveCourse::neededAheadMs : 0);
    const bool isTooLate = _isLive && !_isPaused && positionMs() > dueMs && unit.positionMs >= _soughtMs;
    _lateness.noteTooLate(unit.isVideo, isTooLate, clock::now());
    if (isTooLate && _course.isWaitedFor(unit.isVideo, unit.positionMs, endMs()))
        steer(std::max(_soughtMs, dueMs));
}

PlayBuffer::Change PlayBuffer::update()
{
    if (!_endMs)
        return Change::None;
    const bool wasFilled = _isFilled;
    const bool isDry = !_isComplete && !_isPaused && positionMs() >= runsDryAtMs();
    _isFilled = wasFilled ? !isDry : _isComplete || lengthMs() >= _fillMs || playsLittleInMs() == 0;
    const auto gatheredFromMs = _isFilled ? std::exchange(_gatheredFromMs, {}) : std::nullopt;
    if (_isLive && !_isPaused && gatheredFromMs)  // of a gap before it, all has passed while the clock stood still
        steer(std::max(positionMs(), _course.placeBefore(*gatheredFromMs, _fillMs)));
    keepInTime();
    if (_isFilled == wasFilled)
        return Change::None;
    if (!_isFilled && !_isLive)
        goOnInSilence();
    return _isFilled ? Change::Filled : Change::RanDry;
}

/// With a reserve of more than a second it is heard as late as if more had come.
std::optional<double> PlayBuffer::playsLittleInMs() const
{
    constexpr double shortestPauseMs = 1000;
    if (!_isLive || _isPaused || _isFilled || !_gatheredFromMs)
        return {};
    const double silentMs = clock::now() - _receivedAtMs;
    return std::max({0.0, shortestPauseMs - silentMs, _fillMs - lengthMs() - silentMs});
}

std::vector<PlayBuffer::Unit> PlayBuffer::take(double aheadMs)
{
    const double until = positionMs() + aheadMs;
    std::vector<Unit> due;
    for (PlayLine& line : _lines) {
        while (!line.units().empty() && (line.units().front().isHeader || line.units().front().positionMs <= until))
            due.push_back(line.takeFirst());
    }
    return due;
}

std::vector<PlayBuffer::Unit> PlayBuffer::takePicture()
{
    auto& [sounds, pictures] = _lines;
    std::vector<Unit> taken;
    if (sounds.units().empty())  // its place would look like a gap
        return taken;
    while (!pictures.units().empty() && (taken.empty() || taken.back().isHeader))
        taken.push_back(pictures.takeFirst());
    return taken;
}

bool PlayBuffer::hasUnits() const
{
    return std::ranges::any_of(_lines, [](const PlayLine& line) { return !line.units().empty(); });
}

std::int64_t PlayBuffer::heldBytes() const
{
    return _lines[0].heldBytes() + _lines[1].heldBytes();
}

bool PlayBuffer::isNextPictureLater(double aheadMs) const
{
    const auto& pictures = _lines.back().units();
    const double untilMs = positionMs() + aheadMs;
    return !_isLive &&
           (pictures.empty() ? isSilent() || nextUnitMs() > untilMs : pictures.front().positionMs > untilMs);
}

double PlayBuffer::positionMs() const
{
    if (isSilent())
        return _clock->positionMs();
    return _clock->positionMs(_isComplete ? std::max(endMs(), _picturesToMs) : runsDryAtMs());
}

std::optional<double> PlayBuffer::sentToMs() const
{
    const double ms = _lateness.newestLatelyMs(clock::now());
    return _endMs && std::isfinite(ms) ? std::optional(ms) : std::nullopt;
}

double PlayBuffer::lengthMs() const
{
    return _endMs ? std::max(0.0, playableEndMs() - positionMs()) : 0;
}

double PlayBuffer::latenessMs() const
{
    return _lateness.newestUnlessHungMs(clock::now()) - positionMs();
}

double PlayBuffer::playableEndMs() const
{
    return _isLive ? _course.playableEndMs(endMs()) : endMs();
}

std::optional<double> PlayBuffer::nextNeedMs(double aheadMs) const
{
    if (isKeptInTime() && LiveCourse::hasGapAhead(viewFrom(positionMs())))
        return positionMs();
    if (const auto next = nextUnitMs())
        return *next - aheadMs;
    if (_endMs && !_isComplete && !isSilent())
        return runsDryAtMs();
    return {};
}

std::optional<double> PlayBuffer::nextUnitMs() const
{
    std::optional<double> next;
    for (const PlayLine& line : _lines) {
        if (!line.units().empty())
            next = std::min(next.value_or(INFINITY), line.units().front().positionMs);
    }
    return next;
}

void PlayBuffer::leaveOut(double ms)
{
    const double position = std::min(positionMs() + ms, endMs());
    leaveOutBefore(position);
    steer(position);
}

/// Sound goes on anywhere, pictures at a key frame: from the last one on they are decoded on the way.
void PlayBuffer::leaveOutBefore(double positionMs)
{
    auto& [sounds, pictures] = _lines;
    const double keyFrameMs = pictures.lastKeyFrameMs(positionMs);
    sounds.leaveOut([=](const Unit& unit) { return unit.positionMs < positionMs; });
    pictures.leaveOut([=](const Unit& unit) { return unit.positionMs < keyFrameMs; });
}

}  // namespace aulivo
