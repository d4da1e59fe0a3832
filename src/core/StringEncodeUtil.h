#pragma once

#include <QString>

/// Digests as the account service wants them.
namespace aulivo::StringEncodeUtil {

[[nodiscard]] QString sha1(const QString& text);  ///< 40 lower-case hexadecimal digits
[[nodiscard]] QString base64(const QString& text);
[[nodiscard]] QString base64_sha1(const QString& text);  ///< of the hexadecimal text, not of the digest's bytes
[[nodiscard]] QString base64_hmac256(const QString& text, const QByteArray& key);  ///< nobody asks for it yet

}  // namespace aulivo::StringEncodeUtil
