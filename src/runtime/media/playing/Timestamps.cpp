#include "runtime/media/playing/Timestamps.h"

#include <utility>

namespace aulivo {
namespace {

/// Timestamps have 32 bits and begin again after 49 days: the nearest moment to the last one is meant. The first ones
/// of a recording may lie just before its beginning.
double placeOf(std::uint32_t timestamp, double countedFromMs, const Timestamps::Progress& progress)
{
    if (progress.isLive && !progress.endMs)
        return countedFromMs + timestamp;
    const auto last = static_cast<std::int64_t>(progress.endMs.value_or(progress.soughtMs) - countedFromMs);
    return countedFromMs +
           static_cast<double>(last + static_cast<std::int32_t>(timestamp - static_cast<std::uint32_t>(last)));
}

/// Not further from what has come than sound and picture ever lie from one another, unless one is still on its way to
/// the place that was asked for.
bool isPresent(double ms, const Timestamps::Progress& progress)
{
    const bool isOnItsWay = progress.soughtMs > 0 && std::min(ms, progress.endMs.value_or(0)) < progress.soughtMs;
    if (!progress.endMs || isOnItsWay)
        return true;
    return ms >= *progress.endMs - Timestamps::farthestApartMs &&
           ms <= *progress.endMs + progress.passedMs + Timestamps::farthestApartMs;
}

}  // namespace

void Timestamps::restart(Cause cause)
{
    _cause = cause;
    // Unless they count apart, they do so from the file's beginning, whatever came in between. If they have only just
    // begun to count apart, a timestamp may be wrong.
    const auto& [sound, pictures] = _counts;
    const auto formerFromMs = [](const Count& count) { return count.jump ? count.jump->formerFromMs : count.fromMs; };
    const bool countApart = sound.fromMs && pictures.fromMs && sound.fromMs != pictures.fromMs &&
                            formerFromMs(sound) != formerFromMs(pictures);
    for (Count& count : _counts) {
        const bool isSameCount = cause == Cause::Seek && count.fromMs;
        const double fromMs = countApart ? *count.fromMs - _serverCountsFromMs : 0;
        count = {.fromMs = isSameCount ? std::optional(fromMs) : std::nullopt};
    }
    _serverCountsFromMs = 0;
}

void Timestamps::replaceFromNext(bool mayCountAnew)
{
    for (Count& count : _counts)
        count.replaces = true;
    _mayCountAnew = mayCountAnew;
}

void Timestamps::skipRepeated()
{
    for (Count& count : _counts)
        count.skipsRepeated = true;
}

void Timestamps::keepPlace()
{
    for (Count& count : _counts)
        count.keptEndMs = count.endMs;
}

void Timestamps::goBack()
{
    for (Count& count : _counts) {
        count.endMs = count.keptEndMs;
        count.fromWithoutBreakMs.reset();
        count.jump.reset();
        if (count.fromMs)
            *count.fromMs -= _serverCountsFromMs;
    }
    _serverCountsFromMs = 0;
    skipRepeated();
}

double Timestamps::steadyMs(bool ofPictures) const
{
    const Count& count = _counts[ofPictures];
    return count.endMs ? *count.endMs - count.steadyFromMs : 0;
}

Timestamps::Place Timestamps::place(bool isVideo, std::uint32_t timestamp, const Progress& progress, bool isKeyFrame)
{
    constexpr std::uint32_t latestFirstMs = 200;
    Count& own = _counts[isVideo];
    Count& other = _counts[!isVideo];
    if (!own.fromMs && !other.fromMs)
        own.fromMs = _serverCountsFromMs = startOfServer(timestamp, progress.soughtMs);
    if (own.fromMs && std::exchange(_mayCountAnew, false))
        settleBitrate(*own.fromMs + timestamp, isVideo ? progress.playedToMs : endMs(false), progress);
    if (own.skipsRepeated && own.fromMs) {
        const double ms = placeOf(timestamp, *own.fromMs, progress);
        if (isKnown(own, ms, progress.isLive))
            return {.ms = ms, .isRepeated = true};
    }
    own.skipsRepeated = false;
    // Where pictures come often, the one before didn't jump, and the next one shows what this is.
    const bool isStart = isKeyFrame && timestamp < latestFirstMs && own.jump;
    const bool undoesJump = !progress.isLive && own.endMs && undoJump(isVideo, timestamp, progress, isStart);
    own.fromMs = chooseStart(timestamp, own, other, progress);
    const double ms = placeOf(timestamp, *own.fromMs, progress);
    constexpr double pauseMs = 1500;  // some send a picture only once a second
    if (!own.endMs || ms > *own.endMs + pauseMs)
        own.steadyFromMs = ms;
    own.endMs = ms;
    return {.ms = ms,
            .replaces = std::exchange(own.replaces, false),
            .otherTooLateMs = settleBreak(other, ms),
            .undoesJump = undoesJump};
}

/// Some servers count a stream's time from the place where they were asked to begin, not from the file's beginning.
double Timestamps::startOfServer(std::uint32_t timestamp, double soughtMs) const
{
    constexpr double latestFirstMs = 1000;
    constexpr double closestStartMs = 2000;  // closer to the file's beginning, its first key frame explains the time
    const double firstMs = static_cast<std::int32_t>(timestamp);  // sound may begin just before it
    const bool isCountedFromThere =
        _cause == Cause::Play && std::abs(firstMs) < latestFirstMs && soughtMs > firstMs + closestStartMs;
    return isCountedFromThere ? soughtMs : 0;
}

/// Encoders may count each bitrate from another time. What doesn't go on with what is held, up to now, goes on from
/// now. Pictures may begin at a key frame before its end.
void Timestamps::settleBitrate(double firstMs, double earliestMs, const Progress& progress)
{
    constexpr double unrestMs = 200;
    if (firstMs >= earliestMs - unrestMs && firstMs <= progress.latestMs)
        return;
    const double tooEarlyMs = progress.endMs.value_or(0) + progress.passedMs - firstMs;
    for (Count& count : _counts) {
        if (count.fromMs)
            *count.fromMs += tooEarlyMs;
    }
}

/// Sound and picture may count from one start or each from its own, and who comes back counts from any number. What
/// neither goes on with its own kind nor follows the other one counts from now.
double Timestamps::chooseStart(std::uint32_t timestamp, Count& own, const Count& other, const Progress& progress)
{
    if (own.fromMs && (own.replaces || goesOn(own, placeOf(timestamp, *own.fromMs, progress), progress)))
        return *own.fromMs;
    const double fromNow = progress.endMs.value_or(0) + progress.passedMs - timestamp;
    if (!other.fromMs)
        return fromNow;
    const double ms = placeOf(timestamp, *other.fromMs, progress);
    if (!goesOn(own, ms, progress))
        return fromNow;
    if (isPresent(ms, progress))
        return *other.fromMs;
    if (progress.isLive || own.fromMs)
        return fromNow;
    const bool isLater = ms > *progress.endMs;
    own.fromWithoutBreakMs = isLater ? fromNow : *other.fromMs;
    return isLater ? *other.fromMs : fromNow;
}

/// Recordings come faster than they are played: whether nobody was to be heard or seen for a while, sound and picture
/// count apart, or a timestamp was wrong, shows when the other one goes on.
std::optional<double> Timestamps::settleBreak(Count& count, double otherMs)
{
    const auto fromMs = std::exchange(count.fromWithoutBreakMs, {});
    if (!fromMs || otherMs >= *count.endMs - farthestApartMs)
        return {};
    const double tooLateMs = *count.fromMs - *fromMs;
    *count.fromMs -= tooLateMs;
    *count.endMs -= tooLateMs;
    count.jump.reset();
    return tooLateMs;
}

/// After a wrong timestamp the next right one jumps, too: back to where all was before, beside the other kind. Few
/// pictures look the same where their encoder was started anew soon after the first one: then there is a key frame.
bool Timestamps::undoJump(bool isVideo, std::uint32_t timestamp, const Progress& progress, bool isStart)
{
    constexpr double longestStepMs = 200;  // pictures that come less often jump each time, but never back
    constexpr double certainAfterMs = 1000;
    constexpr double mostBehindMs = 400;  // further behind, its encoder was started anew and counts from just before
    constexpr double soonMs = 20'000;
    Count& own = _counts[isVideo];
    const Count& other = _counts[!isVideo];
    const double stepMs = std::abs(placeOf(timestamp, *own.fromMs, progress) - *own.endMs);
    if (stepMs <= longestStepMs) {
        if (own.jump && timestamp - own.jump->timestamp > certainAfterMs)
            own.jump.reset();
        return false;
    }
    const auto last = std::exchange(own.jump, Jump{timestamp, *own.fromMs, *own.endMs, isStart});
    if (!last)
        return false;
    const double ms = placeOf(timestamp, last->formerFromMs, progress);
    const double formerStepMs = ms - last->formerEndMs;
    const bool isNextThere = formerStepMs >= 0 && formerStepMs < (isVideo ? stepMs : std::min(stepMs, farthestApartMs));
    const bool isOtherAhead = !other.fromWithoutBreakMs && ms < other.endMs.value_or(0) - mostBehindMs;
    const bool isStartedAnew = (isStart || last->isStart) && !other.endMs && stepMs < soonMs;
    if (!isNextThere || isOtherAhead || isStartedAnew)
        return false;
    own.fromMs = last->formerFromMs;
    own.endMs = last->formerEndMs;
    own.jump.reset();
    return true;
}

/// Among sound alone, or pictures alone, time never runs backwards.
bool Timestamps::goesOn(const Count& count, double ms, const Progress& progress)
{
    constexpr double mostUnrestMs = 200;
    const bool isBack = count.endMs && ms < *count.endMs - mostUnrestMs;
    return !isBack && ms >= progress.earliestMs && ms <= progress.latestMs;
}

bool Timestamps::isKnown(const Count& count, double ms, bool isLive)
{
    constexpr double farthestKeyFrameMs = 20'000;  // so far back may a live server have to go to find one
    return count.endMs && ms <= *count.endMs && (!isLive || ms > *count.endMs - farthestKeyFrameMs);
}

}  // namespace aulivo
