/*
 * Each function hands its text to the shared digest functions, and the two compound forms chain a
 * hash with Base64, the hash first.
 */
#include "core/StringEncodeUtil.h"

#include "runtime/encoding/Digest.h"

namespace aulivo::StringEncodeUtil {

QString sha1(const QString& text)
{
    return digest::sha1(text);
}

QString base64(const QString& text)
{
    return digest::base64(text);
}

QString base64_sha1(const QString& text)
{
    return base64(sha1(text));
}

QString base64_hmac256(const QString& text, const QByteArray& key)
{
    return digest::base64(digest::hmacSha256(text, key));
}

}  // namespace aulivo::StringEncodeUtil
