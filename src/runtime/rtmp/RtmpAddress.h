#pragma once

#include <QString>
#include <optional>

namespace aulivo {

/// Where a connection leads: protocol://host:port/application.
struct RtmpAddress {
    QString protocol;
    QString host;
    int port = 0;         ///< the protocol's own when none is named
    QString application;  ///< with its instance and query

    [[nodiscard]] static std::optional<RtmpAddress> parse(const QString& uri);  ///< none when it is no such address
};

}  // namespace aulivo
