#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// Somebody can't be called on: away, or without a microphone that is on.
class LiveAudienceInvalidUserStatusEvent final : public EventClass<LiveAudienceInvalidUserStatusEvent> {
public:
    static inline const QString DID_INVALID_USER_STATUS_TO_BE_SPEAKER = u"didInvalidUserStatusToBeSpeaker"_s;

    /// Of [away, muted].
    explicit LiveAudienceInvalidUserStatusEvent(const Value& status)
        : EventClass(DID_INVALID_USER_STATUS_TO_BE_SPEAKER, status)
    {
    }

    // Nobody asks yet which it was
    [[nodiscard]] bool isAway() const { return value()[0].truth(); }
    [[nodiscard]] bool isMicMute() const { return value()[1].truth(); }
};

}  // namespace aulivo
