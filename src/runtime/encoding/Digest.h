#pragma once

#include <QByteArray>
#include <QString>

/// Digests of a text's UTF-8 bytes.
namespace aulivo::digest {

[[nodiscard]] QString sha1(const QString& text);  ///< 40 lower-case hexadecimal digits
[[nodiscard]] QByteArray hmacSha256(const QString& text, const QByteArray& key);
[[nodiscard]] QString base64(const QString& text);
[[nodiscard]] QString base64(const QByteArray& bytes);

}  // namespace aulivo::digest
