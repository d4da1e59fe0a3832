/*
 * Leaves the work to Qt's percent encoder.
 */
#include "runtime/encoding/PercentEncoding.h"

#include <QUrl>

namespace aulivo::percent {

QString encodeQuery(const QString& text)
{
    return QString::fromLatin1(QUrl::toPercentEncoding(text));
}

QString encodeStreamName(const QString& text)
{
    // The second argument adds characters to keep; the third has ~ encoded, which Qt would keep.
    return QString::fromLatin1(QUrl::toPercentEncoding(text, "@*+/", "~"));
}

}  // namespace aulivo::percent
