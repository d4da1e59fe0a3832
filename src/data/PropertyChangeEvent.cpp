#include "data/PropertyChangeEvent.h"

namespace aulivo {

PropertyChangeEvent::PropertyChangeEvent(const QString& type, Change change)
    : EventClass(type.isEmpty() ? PROPERTY_CHANGE : type), _change(std::move(change))
{
}

std::shared_ptr<PropertyChangeEvent> PropertyChangeEvent::createUpdateEvent(const QString& type, const Value& source,
                                                                            const QString& property,
                                                                            const Value& oldValue,
                                                                            const Value& newValue)
{
    return make<PropertyChangeEvent>(type, Change{property, oldValue, newValue, source});
}

}  // namespace aulivo
