#include "runtime/media/playing/Lateness.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace aulivo {
namespace {

constexpr double stretchMs = 1000;
constexpr std::size_t remembered = 3;        // what happens in each of them is a habit
constexpr double forgottenAfterMs = 15'000;  // as pictures of a camera that was pulled out
constexpr double forgottenUnlessExpectedAfterMs = 2000;

}  // namespace

void Lateness::restart()
{
    forgetHabits();
    _earliest.reset();
    _hungMs = 0;
}

void Lateness::forgetHabits()
{
    _stretches = {};
    _stalls.restart();
    _soundAheadMs = -INFINITY;
    _silence.reset();
}

void Lateness::add(bool isVideo, double positionMs, double nowMs)
{
    if (!isVideo)
        _stalls.add(positionMs, nowMs);
    const double aheadMs = positionMs - nowMs;
    if (!_earliest || positionMs >= newestMs(nowMs))
        _earliest = {positionMs, nowMs};
    if (!isVideo)
        noticeHanging(aheadMs, nowMs);
    // What has come was sent, and so no more than this can have been lost
    _hungMs = std::min(_hungMs, newestMs(nowMs) - positionMs);
    Stretches& stretches = _stretches[isVideo];
    if (stretches.empty() || nowMs >= stretches.back().beganAtMs + stretchMs)
        stretches.push_back({nowMs, aheadMs, aheadMs});
    stretches.back().leastMs = std::min(stretches.back().leastMs, aheadMs);
    stretches.back().mostMs = std::max(stretches.back().mostMs, aheadMs);
    if (stretches.size() > remembered)
        stretches.pop_front();
    Stretches& other = _stretches[!isVideo];
    const bool isExpected = isVideo || _expectsPictures;
    if (!other.empty() &&
        nowMs > other.back().beganAtMs + (isExpected ? forgottenAfterMs : forgottenUnlessExpectedAfterMs))
        other.clear();
}

void Lateness::noteTooLate(bool isVideo, bool isTooLate, double nowMs)
{
    auto& sinceMs = _tooLateSinceMs[isVideo];
    sinceMs = isTooLate ? std::optional(sinceMs.value_or(nowMs)) : std::nullopt;
}

double Lateness::tooLateForMs(bool isVideo, double nowMs) const
{
    return nowMs - _tooLateSinceMs[isVideo].value_or(nowMs);
}

/// Who hangs for 3 s sends as the next sound the one that follows the last, and from then on all comes evenly, just 3 s
/// later than before: no time has passed for this encoder, and nothing is late. A line that has stalled for 3 s brings
/// what it held up faster, until all is as early as before.
void Lateness::noticeHanging(double aheadMs, double nowMs)
{
    constexpr double shortestMs = 1000;
    constexpr double unrestMs = 300;
    constexpr double certainAfterMs = 5000;
    const double lostMs = std::exchange(_soundAheadMs, aheadMs) - aheadMs;
    if (lostMs >= shortestMs) {
        const Silence before = _silence.value_or(Silence{nowMs - lostMs, 0, 0});  // what came behind that counts on
        _silence = {before.endedAtMs + lostMs, aheadMs, before.lengthMs + lostMs};
    } else if (_silence && std::abs(aheadMs - _silence->aheadMs) > unrestMs) {
        _silence.reset();
    } else if (_silence && nowMs >= _silence->endedAtMs + certainAfterMs) {
        _hungMs += _silence->lengthMs;
        _silence.reset();
    }
}

double Lateness::newestMs(double nowMs) const
{
    constexpr double slowestClock = 0.999;  // a faster one proves itself by what comes
    return _earliest ? _earliest->positionMs + (nowMs - _earliest->atMs) * slowestClock : INFINITY;
}

double Lateness::newestLatelyMs(double nowMs) const
{
    return nowMs + mostAheadMs();
}

double Lateness::mostAheadMs() const
{
    std::optional<double> most;
    for (const Stretches& stretches : _stretches) {
        for (const Stretch& stretch : stretches)
            most = std::max(most.value_or(-INFINITY), stretch.mostMs);
    }
    return most.value_or(INFINITY);
}

double Lateness::usualMs() const
{
    const auto& [sound, pictures] = _stretches;
    return std::max(usuallyLateMs(sound), usuallyLateMs(pictures));
}

double Lateness::apartMs() const
{
    const auto& [sound, pictures] = _stretches;
    if (sound.empty() || pictures.empty())
        return 0;
    return std::abs(usuallyLateMs(sound) - usuallyLateMs(pictures));
}

double Lateness::usuallyLateMs(const Stretches& stretches) const
{
    const auto best = std::ranges::max_element(stretches, {}, &Stretch::leastMs);
    return best == stretches.end() ? 0 : mostAheadMs() - best->leastMs;
}

}  // namespace aulivo
