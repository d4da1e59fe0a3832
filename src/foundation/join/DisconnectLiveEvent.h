#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// A live seminar is being left.
class DisconnectLiveEvent final : public EventClass<DisconnectLiveEvent> {
public:
    static inline const QString WILL_START_DISCONNECT_SEMINAR = u"willStartDisconnectSeminar"_s;
    static inline const QString DID_COMPLETE_DISCONNECT_SEMINAR = u"didCompleteDisconnectSeminar"_s;

    using EventClass::EventClass;
};

}  // namespace aulivo
