/*
 * Keeps the bytes of an interrupted answer with a version mark, so that the next request can ask
 * for the rest. keep collects, askForRest sets the headers, and the two checks tell whether the
 * new answer fits what is held.
 */
#include "runtime/http/PartialAnswer.h"

#include "runtime/http/statusOf.h"

namespace aulivo {
namespace {

/// Empty where the same address may bring other bytes next time.
QByteArray versionOf(const QNetworkReply& reply)
{
    // Qt may unpack an encoded body, and then the count of bytes read is no offset at the server.
    if (!reply.rawHeader("Accept-Ranges").contains("bytes") || reply.hasRawHeader("Content-Encoding"))
        return {};
    const QByteArray tag = reply.rawHeader("ETag");
    // A weak tag doesn't promise identical bytes, so the date stands in for it.
    return tag.isEmpty() || tag.startsWith("W/") ? reply.rawHeader("Last-Modified") : tag;
}

}  // namespace

bool PartialAnswer::keep(QNetworkReply& reply)
{
    if (isContinuedBy(reply)) {
        _bytes += reply.readAll();
    } else if (statusOf(reply) == 200) {
        _version = versionOf(reply);
        _bytes = _version.isEmpty() ? QByteArray() : reply.readAll();
    }
    return !_bytes.isEmpty();
}

void PartialAnswer::askForRest(QNetworkRequest& request) const
{
    if (_bytes.isEmpty())
        return;
    request.setRawHeader("Range", "bytes=" + QByteArray::number(_bytes.size()) + '-');
    // If the version has changed, the server sends the whole file with 200 instead of a rest that
    // doesn't fit.
    request.setRawHeader("If-Range", _version);
}

/// To the end: some servers send less than that.
bool PartialAnswer::isContinuedBy(const QNetworkReply& reply) const
{
    const QByteArray range = reply.rawHeader("Content-Range");
    const QByteArray begin = "bytes " + QByteArray::number(_bytes.size()) + '-';
    if (_bytes.isEmpty() || !range.startsWith(begin))
        return false;
    const auto lastAndTotal = range.sliced(begin.size()).split('/');
    // With 100 bytes kept, "bytes 100-499/500" fits, as 499 + 1 is 500; "bytes 100-299/500" stops
    // short and doesn't.
    return lastAndTotal.last() == "*" || lastAndTotal.first().toLongLong() + 1 == lastAndTotal.last().toLongLong();
}

bool PartialAnswer::isRefusedBy(const QNetworkReply& reply) const
{
    constexpr int isPart = 206;
    constexpr int hasNoPart = 416;
    const int status = statusOf(reply);
    // A 200 is no refusal: it brings everything anew.
    return !_bytes.isEmpty() && (status == hasNoPart || (status == isPart && !isContinuedBy(reply)));
}

}  // namespace aulivo
