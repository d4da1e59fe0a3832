#pragma once

#include <QByteArray>
#include <QHash>
#include <QUrlQuery>
#include <optional>
#include <vector>

namespace aulivo::service {

/// What a client asked for.
struct HttpRequest {
    /// One part of an uploaded form.
    struct Part {
        QString name;
        QString fileName;
        QByteArray body;
    };

    QByteArray method;
    QString proxiedTo;  ///< the server's name and port in the first line; empty unless a proxy is asked
    QString path;       ///< decoded, without the query
    QUrlQuery query;
    QHash<QByteArray, QByteArray> headers;  ///< names in lower case
    QByteArray body;

    [[nodiscard]] std::vector<Part> parts() const;  ///< of a multipart body
    [[nodiscard]] QUrlQuery form() const;           ///< of a body in the form of a query
};

/// Takes requests out of a connection's bytes.
class HttpRequestReader {
public:
    void feed(const QByteArray& bytes) { _bytes += bytes; }
    [[nodiscard]] std::optional<HttpRequest> next();  ///< none until a whole one has come

private:
    QByteArray _bytes;
};

}  // namespace aulivo::service
