#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// What becomes of the own user's wish to speak.
class LiveAudienceRemarkRequestModelEvent final : public EventClass<LiveAudienceRemarkRequestModelEvent> {
public:
    /// True: speaking begins by itself after a countdown; false: the user is asked.
    static inline const QString DID_ASSIGN_TO_BE_SPEAKER = u"didAssignToBeSpeaker"_s;
    static inline const QString DID_UNASSIGN_TO_BE_SPEAKER = u"didUnassignToBeSpeaker"_s;
    static inline const QString DID_REQUEST_TO_BE_SPEAKER = u"didRequestToBeSpeaker"_s;
    static inline const QString DID_UNREQUEST_TO_BE_SPEAKER = u"didUnrequestToBeSpeaker"_s;
    /// A host has taken the offer back. When the own request ends, RemoteEvent::CANCEL_TO_BE_SPEAKER tells it.
    static inline const QString DID_CANCELED_TO_BE_SPEAKER = u"didCanceledToBeSpeaker"_s;

    using EventClass::EventClass;
};

}  // namespace aulivo
