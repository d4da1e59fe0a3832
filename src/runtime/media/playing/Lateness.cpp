#include "runtime/media/playing/Lateness.h"

#include <algorithm>
#include <cmath>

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
}

void Lateness::forgetHabits()
{
    _lines = {};
    _stalls.restart();
}

void Lateness::add(bool isVideo, double positionMs, double nowMs)
{
    if (!isVideo)
        _stalls.add(positionMs, nowMs);
    const double aheadMs = positionMs - nowMs;
    if (!_earliest || positionMs >= newestMs(nowMs))
        _earliest = {positionMs, nowMs};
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
