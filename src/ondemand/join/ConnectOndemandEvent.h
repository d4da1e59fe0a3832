/*
 * Names the steps that ConnectOndemandAction reports while it succeeds; its failures have an event
 * class of their own.
 */
#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// How far the way into a recording has got.
class ConnectOndemandEvent final : public EventClass<ConnectOndemandEvent> {
public:
    static inline const QString DID_PROTOCOL_COMPLETE_ON_CENTER_SERVER = u"didProtocolCompleteOnCenterServer"_s;
    // Sent right after the center's when both share a server; otherwise either may come first.
    static inline const QString DID_PROTOCOL_COMPLETE_ON_WHITEBOARD_SERVER = u"didProtocolCompleteOnWhiteboardServer"_s;
    static inline const QString DID_CONNECT_COMPLETE_ON_STREAMING_SERVER = u"didConnectCompleteOnStreamingServer"_s;
    static inline const QString DID_COMPLETE_CONNECT_ONDEMAND = u"didCompleteConnectOndemand"_s;

    using EventClass::EventClass;
};

}  // namespace aulivo
