#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// The own user may not ask to speak.
class LiveRequestAudienceRemarkErrorEvent final : public EventClass<LiveRequestAudienceRemarkErrorEvent> {
public:
    static inline const QString IS_OBSERVER = u"isObserver"_s;

    explicit LiveRequestAudienceRemarkErrorEvent(const QString& type) : EventClass(type) {}
};

}  // namespace aulivo
