/*
 * Stateless curves from time to progress; an ease-out is its ease-in run backwards, 1 - f(1 -
 * time).
 */
#include "runtime/tween/Easing.h"

#include <cmath>
#include <numbers>

namespace aulivo::easing {

double easeNone(double time)
{
    return time;
}

double easeInCubic(double time)
{
    return time * time * time;
}

double easeOutCubic(double time)
{
    return 1 - easeInCubic(1 - time);
}

double easeInOutCubic(double time)
{
    // The halves meet at 0.5: time 0.25 gives 0.0625, time 0.75 gives 0.9375.
    return time < 0.5 ? easeInCubic(2 * time) / 2 : 1 - easeInCubic(2 - 2 * time) / 2;
}

double easeOutSine(double time)
{
    return std::sin(time * std::numbers::pi / 2);
}

double easeOutExpo(double time)
{
    // The formula alone would end about 0.001 short.
    return time >= 1 ? 1 : 1 - std::exp2(-10 * time);
}

double easeOutBack(double time)
{
    constexpr double overshoot = 1.70158;  // a tenth of the way
    const double rest = time - 1;
    // Peaks near 1.1 at about time 0.58.
    return 1 + rest * rest * ((overshoot + 1) * rest + overshoot);
}

}  // namespace aulivo::easing
