#pragma once

#include "runtime/event/ErrorEvent.h"

namespace aulivo {

/// A host has asked for something for which the sharing tool isn't ready.
class LiveSkiro3ControlModelErrorEvent final : public EventClass<LiveSkiro3ControlModelErrorEvent, ErrorEvent> {
public:
    static inline const QString DID_CALLING_WHILE_DISCONNECTING_FROM_SKIRO3 =
        u"didCallingWhileDisconnectingFromSkiro3"_s;

    LiveSkiro3ControlModelErrorEvent() : EventClass(DID_CALLING_WHILE_DISCONNECTING_FROM_SKIRO3, {}) {}
};

}  // namespace aulivo
