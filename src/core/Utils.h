#pragma once

#include <cstdint>
#include <optional>

#include "core/Notification.h"

namespace aulivo::Utils {

/// The number of a text: the same for the same text, from 0 upwards in the order in which texts are first seen.
[[nodiscard]] InternedName intern(const QString& name);
[[nodiscard]] std::optional<QString> externName(InternedName number);  ///< for diagnostics

[[nodiscard]] QString convertSecNumberToTimeString(std::uint32_t secTime, bool unuseHour = false);
[[nodiscard]] QString getTimeFromMilliSecond(double msecTime);

// Nobody calls these yet
[[nodiscard]] QString getNowTimeString();  ///< local: "hh:mm:ss YYYY/MM/DD"
[[nodiscard]] bool isNumeric(const Value& value);
[[nodiscard]] QString trimString(const QString& text);  ///< form feeds stay, unlike with StringUtil::trim
[[nodiscard]] QString getFQCN(const Value& value);
[[nodiscard]] bool validateVersion(const QString& currentVersion, const QString& minimumVersion);
[[nodiscard]] bool validateRequiredPlayerVersion(const QString& requiredPlayerVersion);  ///< of the runtime

}  // namespace aulivo::Utils
