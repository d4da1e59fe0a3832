#pragma once

#include "data/PropertyChangeEvent.h"

namespace aulivo {

/// The hosts have chosen another layout for the audience.
class LayoutPropertyChangeEvent final : public EventClass<LayoutPropertyChangeEvent, PropertyChangeEvent> {
public:
    static inline const QString DID_CHANGE_LAYOUT = u"didChangeLayout"_s;

    using EventClass::EventClass;
};

}  // namespace aulivo
