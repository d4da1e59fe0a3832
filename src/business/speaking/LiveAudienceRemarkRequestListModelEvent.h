#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// One of the audience joined the queue of those who want to speak, or left it.
class LiveAudienceRemarkRequestListModelEvent final : public EventClass<LiveAudienceRemarkRequestListModelEvent> {
public:
    static inline const QString ACCEPT_SOMEONE_REQUESTS_TO_BE_SPEAKER = u"requestRemark"_s;
    static inline const QString REMOVE_REQUESTING_REMARK = u"removeRequestingRemark"_s;

    LiveAudienceRemarkRequestListModelEvent(const QString& type, const QString& audienceID)
        : EventClass(type, audienceID)
    {
    }

    [[nodiscard]] QString audienceID() const { return value().toText(); }  ///< the pid
};

}  // namespace aulivo
