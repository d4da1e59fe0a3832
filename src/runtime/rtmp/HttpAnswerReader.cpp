/*
 * Cuts HTTP answers out of the bytes that one connection has fed in. `take` first needs the whole
 * head, which `readHead` parses and removes from `_bytes`; then it gathers the body by chunks, by
 * the length the head names, or until the connection ends. `_head` stays set between calls while
 * the body is still coming, and the questions about an unfinished answer look at it.
 */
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

}  // namespace

std::optional<HttpAnswerReader::Answer> HttpAnswerReader::take(bool hasConnectionEnded)
{
    if (!_head)
        _head = readHead();
    if (!_head)
        return {};
    QByteArray& body = _head->answer.body;
    if (_head->isInChunks) {
        if (!takeChunks(body))
            return {};
    } else {
        if (_bytes.size() > longestBody)
            fail();
        // With a length of 1000 and 400 bytes taken early, 600 are still missing.
        const qsizetype missing = _head->length ? *_head->length - _head->taken : _bytes.size();
        if (_head->length ? _bytes.size() < missing : !hasConnectionEnded)
            return {};
        body = _bytes.first(missing);
    }
    _bytes.clear();  // nothing follows before the next request
    return std::exchange(_head, std::nullopt)->answer;
}

bool HttpAnswerReader::isWellUnderWay() const
{
    return _head && (!_head->length || 3 * (_head->taken + _bytes.size()) >= *_head->length);
}

QByteArray HttpAnswerReader::takeBegun()
{
    if (!_head)
        return {};
    // What is left in `_bytes` may be part of a chunk with its size line, so only unpacked content
    // is given.
    if (_head->isInChunks)
        return std::exchange(_head->answer.body, {});
    _head->taken += _bytes.size();
    return std::exchange(_bytes, {});
}

std::optional<HttpAnswerReader::Head> HttpAnswerReader::readHead()
{
    constexpr QByteArrayView beginning = "HTTP/";
    // Compares no more than has come: "HT" may still become an answer, while a wrong first byte
    // fails at once.
    if (!_bytes.startsWith(beginning.first(std::min(beginning.size(), _bytes.size()))))
        fail();
    const qsizetype size = _bytes.indexOf(headEnd);
    if (size < 0) {
        if (_bytes.size() > longestHead)
            fail();
        return {};
    }

    // Lower case makes names and values comparable however the server writes them; the '\r' left
    // on a line goes with `trimmed`.
    const QList<QByteArray> lines = _bytes.first(size).toLower().split('\n');
    _bytes.remove(0, size + headEnd.size());
    Head head;
    head.answer.status = lines.front().split(' ').value(1).toInt();
    head.answer.isLast = lines.front().startsWith("http/1.0");  // unless it says otherwise
    for (const QByteArray& line : lines) {
        const QByteArray value = line.mid(line.indexOf(':') + 1).trimmed();
        if (line.startsWith("content-length:"))
            head.length = lengthFrom(value, 10);
        else if (line.startsWith("transfer-encoding:"))
            head.isInChunks = value.endsWith("chunked");
        else if (line.startsWith("connection:"))
            head.answer.isLast = value == "close";
        else if (line.startsWith("proxy-authenticate:"))
            head.answer.takesProxyPassword |= value.startsWith("basic");
    }
    return head;
}

/// Each is looked at once: an answer may have millions.
bool HttpAnswerReader::takeChunks(QByteArray& content)
{
    QByteArrayView rest = _bytes;
    bool isWhole = false;
    while (!isWhole) {
        // Without a line end this is -1 + 2 = 1, less than 2: the size line isn't complete.
        const qsizetype begin = rest.indexOf(lineEnd) + lineEnd.size();
        if (begin < lineEnd.size()) {
            if (rest.size() > longestHead)
                fail();
            break;
        }
        // "1a;name=x" gives 26: the size is hexadecimal, and what follows the semicolon is
        // ignored.
        const qsizetype length = lengthFrom(rest.first(begin).toByteArray().split(';').front(), 16);
        if (content.size() + length > longestBody)
            fail();
        if (rest.size() < begin + length + lineEnd.size())
            break;
        content += rest.sliced(begin, length);
        rest = rest.sliced(begin + length + lineEnd.size());
        isWhole = length == 0;
    }
    // `rest` looks into `_bytes`, so whole chunks are removed only here, in one go; an incomplete
    // one stays for the next call.
    _bytes.remove(0, _bytes.size() - rest.size());
    return isWhole;
}

}  // namespace aulivo
