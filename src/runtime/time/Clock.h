#pragma once

#include <cstdint>

namespace aulivo::clock {

[[nodiscard]] double now();             ///< in ms; what the `Schedule` plans is due by it
[[nodiscard]] std::int64_t uptimeMs();  ///< monotonic, since the process began; never 0
[[nodiscard]] double epochMs();         ///< wall clock, since 1970 UTC

}  // namespace aulivo::clock
