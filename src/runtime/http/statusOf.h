#pragma once

#include <QNetworkReply>

namespace aulivo {

/// As HTTP counts it; 0 before there is an answer.
[[nodiscard]] inline int statusOf(const QNetworkReply& reply)
{
    return reply.attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
}

}  // namespace aulivo
