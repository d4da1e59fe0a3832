#include "runtime/media/playing/Lateness.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace aulivo {
namespace {

constexpr double stretchMs = 1000;
constexpr std::size_t remembered = 3;        // what happens in each of them is a habit
constexpr double forgottenAfterMs = 15'000;  // as pictures that aren't wanted any more

}  // namespace

void Lateness::restart()
{
    forgetHabits();
    _earliest.reset();
    _hungMs = 0;
}

void Lateness::forgetHabits()
{
    _lines = {};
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
    _hungMs = std::min(_hungMs, newestMs(nowMs) - positionMs);
    Line& line = _lines[isVideo];
    if (line.empty() || nowMs >= line.back().beganAtMs + stretchMs)
        line.push_back({nowMs, aheadMs, aheadMs});
    line.back().leastMs = std::min(line.back().leastMs, aheadMs);
    line.back().mostMs = std::max(line.back().mostMs, aheadMs);
    if (line.size() > remembered)
        line.pop_front();
    Line& other = _lines[!isVideo];
    if (!other.empty() && nowMs > other.back().beganAtMs + forgottenAfterMs)
        other.clear();
}

void Lateness::noteMissed(bool isVideo, bool isMissed, double nowMs)
{
    auto& sinceMs = _missedSinceMs[isVideo];
    sinceMs = isMissed ? std::optional(sinceMs.value_or(nowMs)) : std::nullopt;
}

double Lateness::missedForMs(bool isVideo, double nowMs) const
{
    return nowMs - _missedSinceMs[isVideo].value_or(nowMs);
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
    for (const Line& line : _lines) {
        for (const Stretch& stretch : line)
            most = std::max(most.value_or(-INFINITY), stretch.mostMs);
    }
    return most.value_or(INFINITY);
}

double Lateness::usualMs() const
{
    const auto& [sound, pictures] = _lines;
    return std::max(usuallyLateMs(sound), usuallyLateMs(pictures));
}

double Lateness::apartMs() const
{
    const auto& [sound, pictures] = _lines;
    if (sound.empty() || pictures.empty())
        return 0;
    return std::abs(usuallyLateMs(sound) - usuallyLateMs(pictures));
}

double Lateness::usuallyLateMs(const Line& line) const
{
    const auto best = std::ranges::max_element(line, {}, &Stretch::leastMs);
    return best == line.end() ? 0 : mostAheadMs() - best->leastMs;
}

}  // namespace aulivo
