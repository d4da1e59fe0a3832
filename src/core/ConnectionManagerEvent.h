#pragma once

#include <cstdint>

#include "runtime/event/EventClass.h"

namespace aulivo {

/// The life of one server connection, as its manager reports it. Listeners know the connection by its manager.
class ConnectionManagerEvent final : public EventClass<ConnectionManagerEvent> {
public:
    static inline const QString WILL_CONNECT = QStringLiteral("willConnect");
    static inline const QString WILL_RECONNECT = QStringLiteral("willReconnect");
    static inline const QString DID_CONNECT = QStringLiteral("didConnect");
    static inline const QString DID_RECONNECT = QStringLiteral("didReconnect");
    /// The old connection's close counts as asked for.
    static inline const QString WILL_RENEW = QStringLiteral("willRenew");
    static inline const QString DID_RENEW = QStringLiteral("didRenew");
    static inline const QString CONNECTION_ERROR = QStringLiteral("connectionError");  ///< `reason` tells why
    static inline const QString CONNECTION_UNKNOWN_ERROR = QStringLiteral("connectionUnknownError");
    static inline const QString CLOSE = QStringLiteral("close");                 ///< as the client asked
    static inline const QString ILLEGAL_CLOSE = QStringLiteral("illegalClose");  ///< nobody had asked
    static inline const QString PING = QStringLiteral("ping");
    static inline const QString PING_OUT = QStringLiteral("pingOut");
    static inline const QString IO_ERROR = QStringLiteral("ioError");
    static inline const QString ASYNC_ERROR = QStringLiteral("asyncError");

    explicit ConnectionManagerEvent(const QString& type, std::uint32_t reason = 0) : EventClass(type), _reason(reason)
    {
    }

    [[nodiscard]] std::uint32_t reason() const { return _reason; }  ///< 0: not given

private:
    std::uint32_t _reason;
};

}  // namespace aulivo
