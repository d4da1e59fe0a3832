#include "runtime/media/playing/LiveCourse.h"

#include <algorithm>
#include <cmath>

#include "runtime/media/playing/Timestamps.h"
#include "runtime/time/Clock.h"

namespace aulivo {
namespace {

constexpr double longestGapMs = 2000;  // that is waited out

}  // namespace

std::optional<double> LiveCourse::placeToSkipTo(const View& view) const
{
    if (hasGapAhead(view))
        return placeBefore(*view.nextMs, view.fillMs);
    const double playableEnd = playableEndMs(view.endMs);
    if (!catchesUp(view) || playableEnd - view.positionMs <= std::max(mostHeldMs(), _patienceMs))
        return {};
    // Only as far as playing faster would take too long. Who is patient has a bad line, and needs a reserve for its
    // next stall.
    return playableEnd - (isPatient() ? std::max(view.fillMs, _patienceMs / 2) : mostHeldMs());
}

/// Longer than the reserve: to leave out a shorter one would use it up.
bool LiveCourse::hasGapAhead(const View& view)
{
    return view.nextMs > view.positionMs + std::max(longestGapMs, view.fillMs);
}

/// As late as the reserve wants it. What the line has held up for longer than that is played as soon as it can be.
double LiveCourse::placeBefore(double ms, double fillMs) const
{
    constexpr double leastReserveMs = 300;
    return std::min(ms - std::min(fillMs, leastReserveMs), _lateness.newestMs(clock::now()) - fillMs);
}

/// Who is patient hardly hears that it is faster, and keeps some reserve. Who answers is back in time within seconds.
double LiveCourse::speed(const View& view) const
{
    constexpr double hardlyHeard = 1.05;
    constexpr double stillUnderstood = 1.2;
    constexpr double toleratedMs = 100;
    const double soundMs = spareSoundMs(view);
    if (!catchesUp(view) || soundMs <= 0)
        return 1;
    if (isPatient()) {
        const double lengthMs = playableEndMs(view.endMs) - view.positionMs;
        const bool isLate = lengthMs > _maxMs && soundMs > toleratedMs;
        return isLate ? hardlyHeard : lengthMs <= std::min(view.fillMs, _maxMs) ? 1 : view.speed;
    }
    const double neededMs = std::max(view.fillMs, _lateness.usualMs() + neededAheadMs);
    const double spareMs = std::min(view.endMs - view.positionMs - neededMs, soundMs);
    return spareMs > toleratedMs ? stillUnderstood : spareMs <= 0 ? 1 : view.speed;
}

/// Beyond what the next stall will take, where one is to be expected.
double LiveCourse::spareSoundMs(const View& view) const
{
    const double stallMs = _lateness.expectedStallMs(clock::now());
    if (stallMs <= 0)
        return INFINITY;
    const double mostMs = isPatient() ? _patienceMs / 2 : _maxMs;
    return view.soundEndMs - view.positionMs - std::min(stallMs + neededAheadMs, mostMs);
}

/// By who answers. Where all comes in bursts, or the line stalls every few seconds, it has to last until the next time.
double LiveCourse::mostHeldMs() const
{
    constexpr double unrest = 1.25;  // the next one may be later than usual
    return std::max(_maxMs, _lateness.usualStallMs(clock::now()) * unrest + neededAheadMs);
}

/// Nobody stops speaking for a few late pictures.
bool LiveCourse::isWaitedFor(bool isVideo, double placeMs, double endMs) const
{
    constexpr double certainAfterMs = 500;
    const bool isUsual = !isVideo || _lateness.tooLateForMs(isVideo, clock::now()) >= certainAfterMs;
    return isUsual && placeMs >= endMs - farthestBackMs();
}

double LiveCourse::farthestBackMs() const
{
    return std::max({Timestamps::farthestApartMs, _maxMs, _patienceMs});
}

double LiveCourse::playableEndMs(double endMs) const
{
    constexpr double toleratedMs = 200;
    return endMs - std::max(0.0, _lateness.apartMs() - toleratedMs);
}

}  // namespace aulivo
