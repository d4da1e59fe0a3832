#pragma once

#include <QString>
#include <cstdint>

/// Measures and cleaning of typed texts. Lengths count 16-bit units, as the servers do.
namespace aulivo::StringUtils {

/// What the servers count against their limits: 1 for ASCII and half-width katakana, 2 for every other unit.
[[nodiscard]] std::uint32_t getBytesTotal(const QString& text);
[[nodiscard]] bool hasSurrogatePair(const QString& text);  ///< the servers take none
[[nodiscard]] QString removeControlCharacterAllowReturn(const QString& text);

[[nodiscard]] QString lpad(const QString& text, int length, QChar padChar);
[[nodiscard]] QString rpad(const QString& text, int length, QChar padChar);
[[nodiscard]] QString zeroPad(int value, int length);

// Nobody calls these yet
[[nodiscard]] QString formatBytes(double bytes, int precision = 1);  ///< "1.5KB"
[[nodiscard]] QString zeroRPad(int value, int length);
[[nodiscard]] QString removeControlCharacter(const QString& text);
[[nodiscard]] QString htmlEncode(const QString& text);
[[nodiscard]] QString htmlDecode(const QString& text);  ///< a text that is no character data comes back as it is

}  // namespace aulivo::StringUtils
