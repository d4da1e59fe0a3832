#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// The own user has left the seminar.
class LiveUserDisconnectResultEvent final : public EventClass<LiveUserDisconnectResultEvent> {
public:
    static inline const QString DID_COMPLETE_DISCONNECT_SEMINAR = u"didCompleteDisconnectSeminar"_s;

    explicit LiveUserDisconnectResultEvent(const QString& type) : EventClass(type) {}
};

}  // namespace aulivo
