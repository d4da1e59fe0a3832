/*
 * Passes bytes to Qt's hash, message authentication and Base64 functions, with texts turned into
 * UTF-8 first.
 */
#include "runtime/encoding/Digest.h"

#include <QCryptographicHash>
#include <QMessageAuthenticationCode>

namespace aulivo::digest {

QString sha1(const QString& text)
{
    return QString::fromLatin1(QCryptographicHash::hash(text.toUtf8(), QCryptographicHash::Sha1).toHex());
}

// The raw 32 bytes, not their digits.
QByteArray hmacSha256(const QString& text, const QByteArray& key)
{
    return QMessageAuthenticationCode::hash(text.toUtf8(), key, QCryptographicHash::Sha256);
}

QString base64(const QString& text)
{
    return base64(text.toUtf8());
}

// With + and / in the alphabet and padded with =, as is Qt's default.
QString base64(const QByteArray& bytes)
{
    return QString::fromLatin1(bytes.toBase64());
}

}  // namespace aulivo::digest
