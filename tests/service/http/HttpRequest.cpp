/*
 * Cuts HTTP requests out of bytes that come in pieces of any size, and reads forms from their
 * bodies. The reader keeps its bytes until a head and the whole body are there, then removes just
 * that request, so the beginning of the next one waits for a later call.
 */
#include "service/http/HttpRequest.h"

#include <QRegularExpression>
#include <QUrl>

namespace aulivo::service {
namespace {

const QByteArray blankLine = "\r\n\r\n";

QHash<QByteArray, QByteArray> parseHeaders(const QByteArray& lines)
{
    QHash<QByteArray, QByteArray> headers;
    for (const auto& line : lines.split('\n')) {
        const auto colon = line.indexOf(':');
        // Lines without a name before a colon are skipped, such as the empty one at the beginning;
        // trimmed() also takes off the '\r'.
        if (colon > 0)
            headers[line.left(colon).trimmed().toLower()] = line.mid(colon + 1).trimmed();
    }
    return headers;
}

QString parameter(const QByteArray& header, const QString& name)
{
    const QRegularExpression pattern(u"\\b%1=(\"([^\"]*)\"|[^;\\s]+)"_s.arg(name));
    const auto match = pattern.match(QString::fromUtf8(header));
    // Group 2 is the text between quotes and is null when there are none. An empty quoted value is
    // not null, so it gives empty text, not two quotes.
    return match.captured(2).isNull() ? match.captured(1) : match.captured(2);
}

}  // namespace

std::vector<HttpRequest::Part> HttpRequest::parts() const
{
    std::vector<Part> parts;
    const auto boundary = "\r\n--" + parameter(headers["content-type"], "boundary").toUtf8();
    // The first boundary may stand at the very start of the body; the added line break lets the
    // same search find it.
    const auto bytes = "\r\n" + body;
    for (auto begin = bytes.indexOf(boundary); begin >= 0;) {
        begin += boundary.size();
        const auto end = bytes.indexOf(boundary, begin);
        const auto bodyBegin = bytes.indexOf(blankLine, begin);
        if (end < 0 || bodyBegin < 0 || bodyBegin > end)
            break;
        const auto disposition = parseHeaders(bytes.mid(begin, bodyBegin - begin))["content-disposition"];
        parts.push_back({parameter(disposition, "name"), parameter(disposition, "filename"),
                         bytes.mid(bodyBegin + blankLine.size(), end - bodyBegin - blankLine.size())});
        begin = end;
    }
    return parts;
}

QUrlQuery HttpRequest::form() const
{
    // QUrlQuery leaves '+' alone, but in a form it means a space. A real plus comes as %2B and is
    // not touched.
    return QUrlQuery(QString::fromUtf8(body).replace(u'+', u"%20"_s));
}

std::optional<HttpRequest> HttpRequestReader::next()
{
    const auto headEnd = _bytes.indexOf(blankLine);
    if (headEnd < 0)
        return {};
    const auto bodyBegin = headEnd + blankLine.size();
    const auto head = _bytes.left(headEnd);
    const auto firstLineEnd = head.indexOf("\r\n");
    HttpRequest request;
    request.headers = firstLineEnd < 0 ? QHash<QByteArray, QByteArray>() : parseHeaders(head.mid(firstLineEnd));
    // Without this header the size is 0, and the request ends with its head.
    const auto bodySize = request.headers["content-length"].toLongLong();
    if (_bytes.size() < bodyBegin + bodySize)
        return {};
    request.body = _bytes.mid(bodyBegin, bodySize);
    _bytes.remove(0, bodyBegin + bodySize);

    const auto words = head.left(firstLineEnd).split(' ');
    const QUrl url(QString::fromUtf8(words.value(1)));
    request.method = words.value(0);
    request.proxiedTo = url.authority();
    request.path = url.path();
    request.query = QUrlQuery(url);
    return request;
}

}  // namespace aulivo::service
