/*
 * Marks the start and the end of DisconnectOndemandAction's work.
 */
#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// A recording is being left.
class DisconnectOndemandEvent final : public EventClass<DisconnectOndemandEvent> {
public:
    static inline const QString WILL_START_DISCONNECT_SEMINAR = u"willStartDisconnectSeminar"_s;
    // Comes before run() returns if no server was connected.
    static inline const QString DID_COMPLETE_DISCONNECT_SEMINAR = u"didCompleteDisconnectSeminar"_s;

    using EventClass::EventClass;
};

}  // namespace aulivo
