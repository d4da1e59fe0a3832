#pragma once

#include <cstdint>

#include "data/LiveServerConnectionErrorReason.h"
#include "runtime/event/EventClass.h"

namespace aulivo {

/// A recording can't be entered.
class ConnectOndemandErrorEvent final : public EventClass<ConnectOndemandErrorEvent> {
public:
    static inline const QString DID_PROTOCOL_ERROR_ON_CENTER_SERVER = u"didProtocolErrorOnCenterServer"_s;
    static inline const QString DID_PROTOCOL_ERROR_ON_WHITEBOARD_SERVER = u"didProtocolErrorOnWhiteboardServer"_s;
    static inline const QString DID_CONNECT_ERROR_ON_STREAMING_SERVER = u"didConnectErrorOnStreamingServer"_s;

    explicit ConnectOndemandErrorEvent(const QString& type, std::uint32_t reason = 0) : EventClass(type), reason(reason)
    {
    }

    /// The server was reached, and said no.
    [[nodiscard]] bool isRefusal() const
    {
        return reason != 0 && reason != LiveServerConnectionErrorReason::ERROR_CONNECT_FAILED;
    }

    const std::uint32_t reason;  ///< a LiveServerConnectionErrorReason; 0: no way leads to the server
};

}  // namespace aulivo
