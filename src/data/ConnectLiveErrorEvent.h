/*
 * Reports which server of a live seminar failed and at which stage. The event type carries both,
 * and a numeric reason may add detail. Each type here has a counterpart in ConnectLiveEvent for
 * the same server and stage, so a change to one set usually concerns the other.
 */
#pragma once

#include "runtime/event/ErrorEvent.h"
#include "runtime/event/EventClass.h"

namespace aulivo {

/// A server of a live seminar could not be connected.
class ConnectLiveErrorEvent final : public EventClass<ConnectLiveErrorEvent, ErrorEvent> {
public:
    // There is no way to the server
    static inline const QString DID_PROTOCOL_ERROR_ON_CENTER_SERVER = u"didProtocolErrorOnCenterServer"_s;
    static inline const QString DID_PROTOCOL_ERROR_ON_WHITEBOARD_SERVER = u"didProtocolErrorOnWhiteboardServer"_s;
    static inline const QString DID_PROTOCOL_ERROR_ON_STREAMING_SERVER = u"didProtocolErrorOnStreamingServer"_s;
    static inline const QString DID_PROTOCOL_ERROR_ON_RELAY_SERVER = u"didProtocolErrorOnRelayServer"_s;
    static inline const QString DID_PROTOCOL_ERROR_ON_FMLE_MANAGER_SERVER = u"didProtocolErrorOnFMLEManagerServer"_s;

    // The server or the line to it failed
    static inline const QString DID_CONNECT_ERROR_ON_CENTER_SERVER = u"didConnectErrorOnCenterServer"_s;
    static inline const QString DID_CONNECT_ERROR_ON_STREAMING_SERVER = u"didConnectErrorOnStreamingServer"_s;
    static inline const QString DID_CONNECT_ERROR_ON_WHITEBOARD_SERVER = u"didConnectErrorOnWhiteboardServer"_s;
    static inline const QString DID_CONNECT_ERROR_ON_RELAY_SERVER = u"didConnectErrorOnRelayServer"_s;
    static inline const QString DID_CONNECT_ERROR_ON_FMLE_MANAGER_SERVER = u"didConnectErrorOnFMLEManagerServer"_s;
    // The movie server has a type for the connection only; neither event class has a protocol
    // stage for it.
    static inline const QString DID_CONNECT_ERROR_ON_MOVIE_SERVER = u"didConnectErrorOnMovieServer"_s;

    // With the reason left out, reason() gives 0, which listeners must read as "none" and not as a
    // code.
    explicit ConnectLiveErrorEvent(const QString& type, std::uint32_t reason = 0)
        : EventClass(type, {}), _reason(reason)
    {
    }

    [[nodiscard]] std::uint32_t reason() const { return _reason; }  ///< a LiveServerConnectionErrorReason; 0: none

private:
    // Set only by the constructor, so every listener of one event reads the same value.
    std::uint32_t _reason;
};

}  // namespace aulivo
