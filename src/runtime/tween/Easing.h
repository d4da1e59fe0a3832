#pragma once

namespace aulivo {

/// How a movement spends its time: from 0 at its start to 1 at its end.
using Easing = double (*)(double time);

namespace easing {

[[nodiscard]] double easeNone(double time);
[[nodiscard]] double easeInCubic(double time);
[[nodiscard]] double easeOutCubic(double time);
[[nodiscard]] double easeInOutCubic(double time);
[[nodiscard]] double easeOutSine(double time);
[[nodiscard]] double easeOutExpo(double time);
[[nodiscard]] double easeOutBack(double time);  ///< goes slightly beyond its end and comes back

}  // namespace easing
}  // namespace aulivo
