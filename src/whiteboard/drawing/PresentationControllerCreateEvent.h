#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// A slide can be driven from now on, or there is none.
class PresentationControllerCreateEvent final : public EventClass<PresentationControllerCreateEvent> {
public:
    static inline const QString DID_CREATE = u"PresentationControllerCreateEventDidCreate"_s;

    PresentationControllerCreateEvent() : EventClass(DID_CREATE) {}
};

}  // namespace aulivo
