#include "runtime/rtmp/HttpAnswerReader.h"

#include "runtime/object/Error.h"

namespace aulivo {
namespace {

constexpr QByteArrayView lineEnd = "\r\n";
constexpr QByteArrayView headEnd = "\r\n\r\n";
constexpr qsizetype longestHead = 64 * 1024;
constexpr qsizetype longestBody = 256 * 1024 * 1024;

[[noreturn]] void fail()
{
    throw Error(QStringLiteral("The server's answer is not HTTP"));
}

qsizetype lengthFrom(const QByteArray& digits, int base)
{
    bool isNumber = false;
    const qsizetype length = digits.trimmed().toLongLong(&isNumber, base);
    if (!isNumber || length < 0 || length > longestBody)
        fail();
    return length;
}

/// What the chunks hold, once the empty one at their end has come.
std::optional<QByteArray> join(QByteArrayView chunks)
{
    QByteArray content;
    for (;;) {
        const qsizetype begin = chunks.indexOf(lineEnd) + lineEnd.size();
        if (begin < lineEnd.size())
            return {};
        const qsizetype length = lengthFrom(chunks.first(begin).toByteArray().split(';').front(), 16);
        if (chunks.size() < begin + length + lineEnd.size())
            return {};
        if (length == 0)
            return content;
        content += chunks.sliced(begin, length);
        chunks = chunks.sliced(begin + length + lineEnd.size());
    }
}

}  // namespace

std::optional<HttpAnswerReader::Answer> HttpAnswerReader::take(bool hasConnectionEnded)
{
    constexpr QByteArrayView beginning = "HTTP/";
    if (!_bytes.startsWith(beginning.first(std::min(beginning.size(), _bytes.size()))) || _bytes.size() > longestBody)
        fail();
    const qsizetype headSize = _bytes.indexOf(headEnd);
    if (headSize < 0) {
        if (_bytes.size() > longestHead)
            fail();
        return {};
    }

    const QList<QByteArray> lines = _bytes.first(headSize).toLower().split('\n');
    Answer answer{.status = lines.front().split(' ').value(1).toInt(),
                  .isLast = lines.front().startsWith("http/1.0")};  // unless it says otherwise
    std::optional<qsizetype> length;
    bool isInChunks = false;
    for (const QByteArray& line : lines) {
        const QByteArray value = line.mid(line.indexOf(':') + 1).trimmed();
        if (line.startsWith("content-length:"))
            length = lengthFrom(value, 10);
        else if (line.startsWith("transfer-encoding:"))
            isInChunks = value.endsWith("chunked");
        else if (line.startsWith("connection:"))
            answer.isLast = value == "close";
        else if (line.startsWith("proxy-authenticate:"))
            answer.takesProxyPassword |= value.startsWith("basic");
    }

    const QByteArrayView rest = QByteArrayView(_bytes).sliced(headSize + headEnd.size());
    if (isInChunks) {
        const auto content = join(rest);
        if (!content)
            return {};
        answer.body = *content;
    } else if (length ? rest.size() >= *length : hasConnectionEnded) {
        answer.body = rest.first(length.value_or(rest.size())).toByteArray();
    } else {
        return {};
    }
    _bytes.clear();  // nothing follows before the next request
    return answer;
}

}  // namespace aulivo
