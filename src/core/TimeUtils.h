#pragma once

#include <QString>
#include <cstdint>

#include "core/Time.h"

/// Times of players and labels: "hh:mm:ss", with a fraction of the second where a precision is given.
namespace aulivo::TimeUtils {

[[nodiscard]] Time getTimeObjFromMilliSecond(std::int32_t msecTime);  ///< a negative time counts as 0
[[nodiscard]] QString getTimeFromMilliSecond(std::int32_t msecTime, int precision = 0);
[[nodiscard]] QString getTimeFromSecond(std::int64_t secTime);

// Nobody calls these yet
[[nodiscard]] std::int32_t getMilliSecondFromTime(const QString& time);  ///< 0 unless it has three parts
[[nodiscard]] QString formatTimeString(const QString& value, int precision);
[[nodiscard]] bool isValidFormat(const QString& value, int precision = 3);

}  // namespace aulivo::TimeUtils
