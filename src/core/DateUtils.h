#pragma once

#include <optional>

#include "runtime/value/Value.h"

/// Dates as texts. Templates hold {0} year, {1} month, {2} day, {3} hours, {4} minutes and {5} seconds.
namespace aulivo::DateUtils {

inline const QString DEFAULT_FORMAT = QStringLiteral("{0}/{1}/{2} {3}:{4}:{5}");

[[nodiscard]] QString format(Date date,
                             const QString& formatString = DEFAULT_FORMAT);  ///< local time, two digits a part
[[nodiscard]] QString getISO8601StringFromDate(Date value);                  ///< UTC, without leading zeros

/// Fills the template with the parts as they are written, and {6} to {8} with the offset's sign, hours and minutes.
/// A text that names no such date goes into {0} as it is.
[[nodiscard]] QString formatFromISO8601String(const QString& value, const QString& formatStr = DEFAULT_FORMAT);
[[nodiscard]] std::optional<Date> getUnixTimeFromISO8601String(const QString& value);

}  // namespace aulivo::DateUtils
