#pragma once

#include "runtime/value/Value.h"

/// Templates with "{0}"-style placeholders, and trimming.
namespace aulivo::StringUtil {

/// Placeholders without a value stay as they are. A single list stands for its items.
[[nodiscard]] QString substitute(const QString& str, const std::vector<Value>& values);

// Nobody calls these yet
inline constexpr QStringView whitespace = u" \t\r\n\f";
[[nodiscard]] bool isWhitespace(QChar character);
[[nodiscard]] QString trim(const QString& text, QStringView characters = whitespace);
[[nodiscard]] QString trimArrayElements(const QString& text, const QString& delimiter);

}  // namespace aulivo::StringUtil
