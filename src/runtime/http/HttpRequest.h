#pragma once

#include <QByteArray>
#include <QString>
#include <vector>

namespace aulivo {

/// What to ask for.
struct HttpRequest {
    enum class Method { Get, Post };
    using Pairs = std::vector<std::pair<QString, QString>>;

    QString url;  ///< http, https or "assets/…", a file that comes with the client: it ignores all the rest
    Method method = Method::Get;
    Pairs headers;
    Pairs variables;  ///< go into the query, or with Post into the body

    // With Post, in place of variables
    QByteArray body;
    QString contentType;
};

}  // namespace aulivo
