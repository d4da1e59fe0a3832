#pragma once

#include <optional>

#include "runtime/value/Value.h"

/// A clock aligned with the seminar server. It runs with the monotonic clock, whatever happens to the device's date.
namespace aulivo::TimeAdjuster {

void setStandardTime(std::optional<Date> serverTime);  ///< none: the device's date, from the next reading on
[[nodiscard]] Date currentTime();

}  // namespace aulivo::TimeAdjuster
