#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// What happens to the recording that the client is in.
class OndemandCoreEvent final : public EventClass<OndemandCoreEvent> {
public:
    static inline const QString DID_INITIALIZE_ONDEMAND = u"didInitializeOndemand"_s;  ///< its settings are there
    static inline const QString DID_COMPLETE_ONDEMAND = u"didCompleteOndemand"_s;      ///< it can be played
    // Lost; the session has ended
    static inline const QString DID_ILLEGAL_DISCONNECT_FROM_STREAMING_SERVER =
        u"didIllegalDisconnectFromStreamingServer"_s;
    static inline const QString DID_ILLEGAL_DISCONNECT_FROM_CDN_STREAMING_SERVER =
        u"didIllegalDisconnectFromCdnStreamingServer"_s;

    static inline const QString DID_CONNECT_TO_STREAMING_SERVER = u"didConnectToStreamingServer"_s;

    // Nobody needs to know these yet
    static inline const QString DID_CONNECT_TO_ONDEMAND_SERVER = u"didConnectToOndemandServer"_s;
    static inline const QString DID_FINISH_PLAY_CONTENTS = u"didFinishPlayContents"_s;  ///< the last scene is over
    static inline const QString DID_DISCONNECT_FROM_STREAMING_SERVER = u"didDisconnectFromStreamingServer"_s;
    static inline const QString DID_DISCONNECT_FROM_CDN_STREAMING_SERVER = u"didDisconnectFromCdnStreamingServer"_s;

    using EventClass::EventClass;
};

}  // namespace aulivo
