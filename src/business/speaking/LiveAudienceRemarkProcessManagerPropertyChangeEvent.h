#pragma once

#include "data/PropertyChangeEvent.h"

namespace aulivo {

/// The own user's way to the floor has gone a step. Always a "propertyChange" of "status" or "requesting".
class LiveAudienceRemarkProcessManagerPropertyChangeEvent final
    : public EventClass<LiveAudienceRemarkProcessManagerPropertyChangeEvent, PropertyChangeEvent> {
public:
    using EventClass::EventClass;
};

}  // namespace aulivo
