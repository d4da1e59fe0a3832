/*
 * Reports progress while the servers of a live seminar are being connected. Two types speak of the
 * seminar as a whole; the others name one server and one of two stages, finding a way and then
 * connecting. The class adds no data of its own and takes its constructors from EventClass.
 */
#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// How far the connections of a live seminar have got.
class ConnectLiveEvent final : public EventClass<ConnectLiveEvent> {
public:
    static inline const QString DID_COMPLETE_CONNECT_SEMINAR = u"didCompleteConnectSeminar"_s;  ///< the login argument
    // Names no server, and has no counterpart among the types of ConnectLiveErrorEvent.
    static inline const QString DID_CANCEL_CONNECT_SEMINAR = u"didCancelConnectSeminar"_s;

    // A way to the server was found
    static inline const QString DID_PROTOCOL_COMPLETE_ON_CENTER_SERVER = u"didProtocolCompleteOnCenterServer"_s;
    static inline const QString DID_PROTOCOL_COMPLETE_ON_WHITEBOARD_SERVER = u"didProtocolCompleteOnWhiteboardServer"_s;
    static inline const QString DID_PROTOCOL_COMPLETE_ON_STREAMING_SERVER = u"didProtocolCompleteOnStreamingServer"_s;
    static inline const QString DID_PROTOCOL_COMPLETE_ON_RELAY_SERVER = u"didProtocolCompleteOnRelayServer"_s;
    static inline const QString DID_PROTOCOL_COMPLETE_ON_FMLE_MANAGER_SERVER =
        u"didProtocolCompleteOnFMLEManagerServer"_s;

    // From here on the types tell of the connection itself, no longer of the way to it.
    static inline const QString DID_CONNECT_COMPLETE_ON_CENTER_SERVER = u"didConnectCompleteOnCenterServer"_s;
    static inline const QString DID_CONNECT_COMPLETE_ON_STREAMING_SERVER = u"didConnectCompleteOnStreamingServer"_s;
    static inline const QString DID_CONNECT_COMPLETE_ON_WHITEBOARD_SERVER = u"didConnectCompleteOnWhiteboardServer"_s;
    static inline const QString DID_CONNECT_COMPLETE_ON_RELAY_SERVER = u"didConnectCompleteOnRelayServer"_s;
    static inline const QString DID_CONNECT_COMPLETE_ON_FMLE_MANAGER_SERVER =
        u"didConnectCompleteOnFMLEManagerServer"_s;
    // The only stage reported for the movie server, so nobody should wait for a protocol event
    // before it.
    static inline const QString DID_CONNECT_COMPLETE_ON_MOVIE_SERVER = u"didConnectCompleteOnMovieServer"_s;

    using EventClass::EventClass;
};

}  // namespace aulivo
