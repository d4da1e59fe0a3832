#pragma once

#include <QString>

namespace aulivo {

/// A way to reach a server, and how long a connection took that went it.
struct ProtocolData {
    static constexpr int FAILED = 10'000;  ///< milliseconds; a probe that takes longer has failed

    QString protocol;
    QString port;
    int connectTime = -1;  ///< milliseconds; -1: not tried yet

    [[nodiscard]] bool isFailed() const { return connectTime >= FAILED; }
    /// Addresses of the service are made of host, application and instance.
    [[nodiscard]] QString uri(const QString& host, const QString& application, const QString& instance) const
    {
        return protocol + u"://"_s + host + u':' + port + u'/' + application + u'/' + instance;
    }
    friend bool operator==(const ProtocolData&, const ProtocolData&) = default;
};

}  // namespace aulivo
