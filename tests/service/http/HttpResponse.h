#pragma once

#include <QByteArray>
#include <QString>
#include <optional>
#include <vector>

class QImage;

namespace aulivo::service {

/// An answer, and what shall go wrong with it.
struct HttpResponse {
    int status = 200;
    QByteArray body;
    QByteArray type = "text/plain; charset=utf-8";
    std::vector<std::pair<QByteArray, QByteArray>> headers;

    double delayMs = 0;
    double bytesPerSecond = 0;       ///< 0: as fast as it goes
    std::optional<qint64> cutAfter;  ///< the connection breaks after so many bytes of the body
    bool never = false;              ///< no answer at all; the connection stays open
    std::optional<double> keptMs;    ///< behind it, the connection stays open for so long without another request

    static HttpResponse text(const QString& text) { return {.body = text.toUtf8()}; }
    static HttpResponse xml(const QString& text) { return {.body = text.toUtf8(), .type = "text/xml; charset=utf-8"}; }
    static HttpResponse error(int status, const QString& text = {})
    {
        return {.status = status, .body = text.toUtf8()};
    }
    static HttpResponse file(const QString& path);  ///< 404 when it cannot be read
    static HttpResponse picture(const QImage& image);
};

}  // namespace aulivo::service
