/*
 * Posts a file as a form built wholly in memory, and reports progress and outcome as events.
 */
#include "runtime/http/Upload.h"

#include <QUuid>

#include "runtime/event/ErrorEvent.h"

namespace aulivo {
namespace {

/// A name inside quotes: it must not end them, nor its line.
QByteArray quotable(const QString& name)
{
    // The name a"b.txt becomes a%22b.txt.
    return name.toUtf8().replace('"', "%22").replace('\r', "%0D").replace('\n', "%0A");
}

HttpRequest formWith(const LocalFile& file)
{
    // A fresh UUID, so that the boundary practically cannot occur in the file. The header and the
    // body must use the same one: two dashes precede it at each part, and two more follow it at
    // the end.
    const QByteArray boundary = QUuid::createUuid().toByteArray(QUuid::WithoutBraces);
    HttpRequest request{.method = HttpRequest::Method::Post};
    request.contentType = QStringLiteral("multipart/form-data; boundary=") + QString::fromLatin1(boundary);
    request.body = "--" + boundary + "\r\nContent-Disposition: form-data; name=\"file\"; filename=\"" +
                   quotable(file.name()) + "\"\r\nContent-Type: application/octet-stream\r\n\r\n" + file.content() +
                   "\r\n--" + boundary + "--\r\n";
    return request;
}

}  // namespace

void Upload::send(const std::shared_ptr<LocalFile>& file, const QString& url)
{
    HttpRequest request = formWith(*file);
    request.url = url;
    _exchange.start(request, {this, &Upload::onOutcome}, {this, &Upload::onProgress});
}

void Upload::onProgress(qint64 sent, qint64 total)
{
    dispatchEvent(progress, Value::record({{"sent", sent}, {"total", total}}));
}

void Upload::onOutcome(const HttpOutcome& outcome)
{
    // Completion is tested first, then the status: a 404 becomes "httpStatus" with 404, while a
    // failure with a status below 400 becomes an ErrorEvent.
    if (outcome.kind == HttpOutcome::Kind::Complete)
        dispatchEvent(complete, QString::fromUtf8(outcome.body));
    else if (outcome.status >= 400)
        dispatchEvent(httpStatus, outcome.status);
    else
        dispatchEvent(make<ErrorEvent>(outcome.errorType(), outcome.errorText));
}

}  // namespace aulivo
