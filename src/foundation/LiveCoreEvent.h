#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// What the live session tells screens and models of its own accord; see LiveCore for what else comes from it.
class LiveCoreEvent final : public EventClass<LiveCoreEvent> {
public:
    static inline const QString DID_CONNECT_TO_SEMINAR = u"didConnectToSeminar"_s;   ///< the login argument
    static inline const QString DID_INITIALIZE_SEMINAR = u"didInitializeSeminar"_s;  ///< the room is ready
    static inline const QString DID_REMOVE_FROM_SEMINAR = u"didRemoveFromSeminar"_s;
    /// All shall start anew: the seats' models first, then those who watch over the streams.
    static inline const QString DID_REQUEST_REFRESH_STREAMS = u"didRequestRefreshStreams"_s;
    static inline const QString DID_RECEIVED_NEW_EDGE_IP = u"didReceivedNewEdgeIp"_s;
    static inline const QString ACCEPT_NOTICE_CLEAR_DEPRECATED_EDGE = u"noticeClearDeprecatedEdge"_s;

    // A server was connected after the join
    static inline const QString DID_CONNECT_TO_CENTER_SERVER = u"didConnectToCenterServer"_s;
    static inline const QString DID_CONNECT_TO_RELAY_SERVER = u"didConnectToRelayServer"_s;
    static inline const QString DID_CONNECT_TO_STREAMING_SERVER = u"didConnectToStreamingServer"_s;
    static inline const QString DID_CONNECT_TO_WHITEBOARD_SERVER = u"didConnectToWhiteboardServer"_s;
    static inline const QString WILL_RECONNECT_TO_WHITEBOARD_SERVER = u"willReConnectToWhiteboardServer"_s;
    static inline const QString DID_RECONNECT_TO_WHITEBOARD_SERVER = u"didReConnectToWhiteboardServer"_s;

    // A connection ended, as the client had asked
    static inline const QString DID_DISCONNECT_FROM_CENTER_SERVER = u"didDisconnectFromCenterServer"_s;
    static inline const QString DID_DISCONNECT_FROM_RELAY_SERVER = u"didDisconnectFromRelayServer"_s;
    static inline const QString DID_DISCONNECT_FROM_STRAMING_SERVER = u"didDisconnectFromStreamingServer"_s;
    static inline const QString DID_DISCONNECT_FROM_WHITEBOARD_SERVER = u"didDisconnectFromWhiteboardServer"_s;

    // A connection was lost
    static inline const QString DID_ILLEGAL_DISCONNECT_FROM_CENTER_SERVER = u"didIllegalDisconnectFromCenterServer"_s;
    static inline const QString DID_ILLEGAL_DISCONNECT_FROM_RELAY_SERVER = u"didIllegalDisconnectFromRelayServer"_s;
    static inline const QString DID_ILLEGAL_DISCONNECT_FROM_STRAMING_SERVER =
        u"didIllegalDisconnectFromStreamingServer"_s;
    static inline const QString DID_ILLEGAL_DISCONNECT_FROM_WHITEBOARD_SERVER =
        u"didIllegalDisconnectFromWhiteboardServer"_s;

    // A call was not made for want of a connection: {target, methodName, argument}
    static inline const QString DID_CALLING_WHILE_DISCONNECTING_FROM_CENTER_SERVER =
        u"didCallingWhileDisconnectingFromCenterServer"_s;
    static inline const QString DID_CALLING_WHILE_DISCONNECTING_FROM_RELAY_SERVER =
        u"didCallingWhileDisconnectingFromRelayServer"_s;
    static inline const QString DID_CALLING_WHILE_DISCONNECTING_FROM_STREAMING_SERVER =
        u"didCallingWhileDisconnectingFromStreamingServer"_s;
    static inline const QString DID_CALLING_WHILE_DISCONNECTING_FROM_WHITEBOARD_SERVER =
        u"didCallingWhileDisconnectingFromWhiteboardServer"_s;

    using EventClass::EventClass;
};

}  // namespace aulivo
