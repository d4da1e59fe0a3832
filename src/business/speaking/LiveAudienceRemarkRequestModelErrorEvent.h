#pragma once

#include "runtime/event/ErrorEvent.h"

namespace aulivo {

/// Somebody who doesn't speak wanted to stop speaking.
class LiveAudienceRemarkRequestModelErrorEvent final
    : public EventClass<LiveAudienceRemarkRequestModelErrorEvent, ErrorEvent> {
public:
    static inline const QString DID_ERROR_INVALID_END_AUDIENCE_REMARK = u"didErrorInvalidEndAudienceRemark"_s;

    explicit LiveAudienceRemarkRequestModelErrorEvent(const QString& type) : EventClass(type, {}) {}
};

}  // namespace aulivo
