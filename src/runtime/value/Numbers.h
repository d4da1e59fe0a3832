#pragma once

#include <QString>
#include <cstdint>
#include <optional>

/// Number conversions that C++ and Qt do otherwise than the service's scripts.
namespace aulivo::numbers {

[[nodiscard]] double fromText(QStringView text);    ///< trimmed; decimal or 0x…; "" gives 0, other text NaN
[[nodiscard]] QString toText(double number);        ///< shortest decimal that reads back
[[nodiscard]] std::int32_t toInt32(double number);  ///< cut toward zero, modulo 2^32; NaN and infinities 0
[[nodiscard]] std::uint32_t toUInt32(double number);
[[nodiscard]] std::optional<double> leadingInteger(QStringView text);  ///< blanks, sign, digits; the rest is ignored
[[nodiscard]] double round(double number);                             ///< halves toward plus infinity
[[nodiscard]] QString toFixed(double number, int digits);              ///< from the exact value, ties upward

}  // namespace aulivo::numbers
