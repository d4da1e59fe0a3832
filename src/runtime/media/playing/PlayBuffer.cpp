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
constexpr double longestGapMs = 2000;       // that a live stream waits out
constexpr double neededAheadMs = 50;        // to decode something, and to hand it to a device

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
    _cause = cause;
    _waitedMs = 0;
    _waitedAtMs = clock::now();
    for (PlayLine& line : _lines) {
        const auto countedFromMs = line.countedFromMs();
        const bool isKnown = cause == Cause::Seek && countedFromMs;
        line.restart(isKnown ? std::optional(*countedFromMs - _serverCountsFromMs) : std::nullopt);
    }
    _lateSinceMs = {};
    _serverCountsFromMs = 0;
    _endMs.reset();
    _arrivedMs.reset();
    _silentFromMs.reset();
    _isFilled = _isComplete = false;
    steer(standsAtMs);
}

void PlayBuffer::replaceFromNext()
{
    for (PlayLine& line : _lines)
        line.replaceFromNext();
    _lateness.forgetHabits();  // the new one begins earlier
    _mayCountAnew = _isLive;
}

void PlayBuffer::skipRepeated()
{
    for (PlayLine& line : _lines)
        line.skipRepeated();
}

void PlayBuffer::keepPlace()
{
    for (PlayLine& line : _lines)
        line.keepPlace();
    _arrivedMs.reset();
}

void PlayBuffer::goBack()
{
    const double standsAtMs = positionMs();
    for (PlayLine& line : _lines) {
        line.goBack();
        if (const auto countedFromMs = line.countedFromMs())
            line.countFrom(*countedFromMs - _serverCountsFromMs);
    }
    _serverCountsFromMs = 0;
    _endMs = _lastSeenMs = std::max(_lines[0].endMs(), _lines[1].endMs());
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
    PlayLine& line = _lines[unit->isVideo];
    PlayLine& other = _lines[!unit->isVideo];
    if (!line.countedFromMs() && !other.countedFromMs())
        line.countFrom(_serverCountsFromMs = isCountedFromStart(message.timestamp) ? _soughtMs : 0);
    if (line.countedFromMs() && std::exchange(_mayCountAnew, false))
        settleCount(*line.countedFromMs() + message.timestamp, unit->isVideo ? positionMs() : line.endMs(),
                    progressOf(line));
    const double place = line.place(message.timestamp, other, progressOf(line));
    _arrivedMs = place;
    if (line.isRepeated())
        return;
    unit->positionMs = place;
    if (other.settleBreak(place))
        _endMs = std::max(other.endMs(), place);

    endSilence(place);
    const bool hasEnded = std::exchange(_isComplete, false) && positionMs() >= endMs();
    if (!_endMs || hasEnded)
        begin(place);
    waitFor(*unit);
    extendTo(place);
    if (!_isFilled)
        _gatheredFromMs = std::min(_gatheredFromMs.value_or(place), place);
    _lastSeenMs = std::max(_lastSeenMs, place + unit->seenLaterMs);
    _lateness.add(unit->isVideo, place, clock::now());
    if (unit->isVideo || place >= _soughtMs)
        hold(std::move(*unit));
}

/// Servers send little ahead of time. Who sends without end gets only so much of it played.
void PlayBuffer::hold(Unit unit)
{
    if (heldBytes() + PlayLine::sizeOf(unit) <= limits::streamBytes)
        _lines[unit.isVideo].hold(std::move(unit));
}

/// Some servers count a stream's time from the place where they were asked to begin, not from the file's beginning.
bool PlayBuffer::isCountedFromStart(std::uint32_t timestamp) const
{
    constexpr double latestFirstMs = 1000;
    constexpr double closestStartMs = 2000;  // closer to the file's beginning, its first key frame explains the time
    return _cause == Cause::Play && timestamp < latestFirstMs && _soughtMs > timestamp + closestStartMs;
}

/// Encoders may count each bitrate from another time. What doesn't go on with what is held, up to now, goes on from
/// now. Pictures may begin at a key frame before its end.
void PlayBuffer::settleCount(double firstMs, double earliestMs, const PlayLine::Progress& progress)
{
    constexpr double unrestMs = 200;
    if (firstMs >= earliestMs - unrestMs && firstMs <= progress.latestMs)
        return;
    const double tooEarlyMs = endMs() + progress.passedMs - firstMs;
    for (PlayLine& line : _lines) {
        if (const auto countedFromMs = line.countedFromMs())
            line.countFrom(*countedFromMs + tooEarlyMs);
    }
}

/// Nothing comes before it was sent, however much comes at once after a stall. A line that has come too late for a
/// while has gone to another time.
PlayLine::Progress PlayBuffer::progressOf(const PlayLine& line) const
{
    constexpr double certainAfterMs = 1000;
    PlayLine::Progress progress{.isLive = _isLive, .soughtMs = _soughtMs, .endMs = _endMs};
    if (!_isLive || !_endMs)
        return progress;
    progress.passedMs = clock::now() - _receivedAtMs;
    progress.latestMs = _lateness.newestMs(clock::now()) + PlayLine::farthestApartMs;
    const auto& lateSinceMs = _lateSinceMs[&line == &_lines.back()];
    if (lateSinceMs && clock::now() - *lateSinceMs > certainAfterMs)
        progress.earliestMs = *_endMs - latestMs();
    return progress;
}

// The clock

void PlayBuffer::setPaused(bool isPaused)
{
    _waitedMs = waitedMs();
    _waitedAtMs = clock::now();
    _isPaused = isPaused;
    steer();
}

double PlayBuffer::waitedMs() const
{
    return _waitedMs + (_isPaused ? 0 : clock::now() - _waitedAtMs);
}

/// Nothing else sets the clock. It goes on from where it is, unless it has to go back for what has just come, or a live
/// stream has missed something or holds too much.
void PlayBuffer::steer(std::optional<double> awaitedMs)
{
    double position = positionMs();
    if (awaitedMs)
        position = *awaitedMs;
    else if (hasGapAhead())
        position = shortlyBefore(*nextUnitMs());
    else if (catchesUp() && lengthMs() > std::max(mostHeldMs(), _patienceMs))
        position = skipAhead();

    _speed = speedAt(position);
    _clock->steer(position, isRunning() ? _speed : 0);
}

/// Who is patient hardly hears that it is faster, and keeps some reserve. Who answers is back in time within seconds.
double PlayBuffer::speedAt(double positionMs) const
{
    constexpr double hardlyHeard = 1.05;
    constexpr double stillUnderstood = 1.2;
    constexpr double toleratedMs = 100;
    const double soundMs = spareSoundMs(positionMs);
    if (!catchesUp() || soundMs <= 0)
        return 1;
    if (isPatient()) {
        const double lengthMs = playableEndMs() - positionMs;
        const bool isLate = lengthMs > _maxMs && soundMs > toleratedMs;
        return isLate ? hardlyHeard : lengthMs <= std::min(_fillMs, _maxMs) ? 1 : _speed;
    }
    const double neededMs = std::max(_fillMs, _lateness.usualMs() + neededAheadMs);
    const double spareMs = std::min(endMs() - positionMs - neededMs, soundMs);
    return spareMs > toleratedMs ? stillUnderstood : spareMs <= 0 ? 1 : _speed;
}

/// Beyond what the next stall will take, where one is to be expected.
double PlayBuffer::spareSoundMs(double positionMs) const
{
    const double stallMs = _lateness.expectedStallMs(clock::now());
    if (stallMs <= 0)
        return INFINITY;
    const double mostMs = isPatient() ? _patienceMs / 2 : _maxMs;
    return _lines.front().endMs() - positionMs - std::min(stallMs + neededAheadMs, mostMs);
}

void PlayBuffer::begin(double ms)
{
    // Where a recording has nothing for the place that was asked for, its silence is heard, too.
    const bool isInGap = !_isLive && !_endMs && _soughtMs > 0 && ms > _soughtMs;
    _beginMs = isInGap ? std::min(ms, _soughtMs + waitedMs()) : std::max(_soughtMs, ms);
    _endMs = _lastSeenMs = ms;
    _lateness.restart();
    _lastUnitMs = shortestLastUnitMs;
    _isFilled = false;
    steer(_beginMs);
}

void PlayBuffer::goOnInSilence()
{
    if (!_endMs)
        begin(_soughtMs + waitedMs());
    if (!isSilent())
        _silentFromMs = positionMs();
    _arrivedMs.reset();  // whatever it was on its way to
    steer();
}

void PlayBuffer::goBackInSilence(double ms)
{
    if (isSilent())
        steer(std::clamp(ms, *_silentFromMs, positionMs()));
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

/// What comes late on a live stream hasn't been missed: the clock goes back, and from then on the like of it is in
/// time. Nobody stops speaking for a few late pictures.
void PlayBuffer::waitFor(const Unit& unit)
{
    constexpr double certainAfterMs = 500;
    const double latest = unit.positionMs - (_isFilled ? neededAheadMs : 0);
    auto& lateSinceMs = _lateSinceMs[unit.isVideo];
    if (!_isLive || _isPaused || positionMs() <= latest || unit.positionMs < _soughtMs)
        return lateSinceMs.reset();
    if (!lateSinceMs)
        lateSinceMs = clock::now();
    const bool isUsual = !unit.isVideo || clock::now() - *lateSinceMs >= certainAfterMs;
    if (isUsual && unit.positionMs >= *_endMs - latestMs())
        steer(std::max(_soughtMs, latest));
}

/// So far behind the newest may lie what is still worth hearing.
double PlayBuffer::latestMs() const
{
    return std::max({PlayLine::farthestApartMs, _maxMs, _patienceMs});
}

PlayBuffer::Change PlayBuffer::update()
{
    if (!_endMs)
        return Change::None;
    const bool wasFilled = _isFilled;
    const bool isDry = !_isComplete && !_isPaused && positionMs() >= *_endMs + _lastUnitMs;
    _isFilled = wasFilled ? !isDry : _isComplete || playableEndMs() - positionMs() >= _fillMs;
    const auto gatheredFromMs = _isFilled ? std::exchange(_gatheredFromMs, {}) : std::nullopt;
    if (_isLive && !_isPaused && gatheredFromMs)  // of a gap before it, all has passed while the clock stood still
        steer(std::max(positionMs(), shortlyBefore(*gatheredFromMs)));
    steer();
    if (_isFilled == wasFilled)
        return Change::None;
    if (!_isFilled && !_isLive)
        goOnInSilence();
    return _isFilled ? Change::Filled : Change::RanDry;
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
    return _clock->positionMs(_isComplete ? std::max(endMs(), _lastSeenMs) : endMs() + _lastUnitMs);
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
    return _lateness.newestSentMs(clock::now()) - positionMs();
}

/// Up to where sound and picture are there, also when one of them always comes later.
double PlayBuffer::playableEndMs() const
{
    constexpr double toleratedMs = 200;
    return endMs() - (_isLive ? std::max(0.0, _lateness.apartMs() - toleratedMs) : 0);
}

std::optional<double> PlayBuffer::nextNeedMs(double aheadMs) const
{
    if (hasGapAhead())
        return positionMs();
    if (const auto next = nextUnitMs())
        return *next - aheadMs;
    if (_endMs && !_isComplete && !isSilent())
        return *_endMs + _lastUnitMs;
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

bool PlayBuffer::hasGapAhead() const
{
    return _isLive && isRunning() && nextUnitMs() > positionMs() + longestGapMs;
}

/// The time of a gap has passed already. Some is left to gather a reserve again.
double PlayBuffer::shortlyBefore(double ms) const
{
    return ms - std::min(_fillMs, longestGapMs);
}

// What is left out

bool PlayBuffer::catchesUp() const
{
    return _isLive && _maxMs > 0 && !_isComplete && isRunning();
}

/// By who answers. Where all comes in bursts, or the line stalls every few seconds, it has to last until the next time.
double PlayBuffer::mostHeldMs() const
{
    constexpr double unrest = 1.25;  // the next one may be later than usual
    return std::max(_maxMs, _lateness.usualStallMs(clock::now()) * unrest + neededAheadMs);
}

void PlayBuffer::leaveOut(double ms)
{
    const double position = std::min(positionMs() + ms, endMs());
    leaveOutBefore(position);
    steer(position);
}

/// Only as far as playing faster would take too long.
double PlayBuffer::skipAhead()
{
    // Who is patient has a bad line, and needs a reserve for its next stall.
    const double keptMs = isPatient() ? std::max(_fillMs, _patienceMs / 2) : mostHeldMs();
    const double position = playableEndMs() - keptMs;
    leaveOutBefore(position);
    return position;
}

/// Sound goes on anywhere, pictures at a key frame: from the last one on they are decoded on the way.
void PlayBuffer::leaveOutBefore(double positionMs)
{
    auto& [sounds, pictures] = _lines;
    sounds.leaveOutBefore(positionMs);
    pictures.leaveOutBefore(pictures.lastKeyFrameMs(positionMs));
}

}  // namespace aulivo
