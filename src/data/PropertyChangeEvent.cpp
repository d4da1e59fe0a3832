#include "data/PropertyChangeEvent.h"

namespace aulivo {

PropertyChangeEvent::PropertyChangeEvent(const QString& type, Change change)
    : Event(type.isEmpty() ? PROPERTY_CHANGE : type), _change(std::move(change))
{
}

std::shared_ptr<PropertyChangeEvent> PropertyChangeEvent::createUpdateEvent(const QString& type, const Value& source,
                                                                            const QString& property,
                                                                            const Value& oldValue,
                                                                            const Value& newValue)
{
    return make<PropertyChangeEvent>(type, Change{property, oldValue, newValue, source});
}

std::shared_ptr<Event> PropertyChangeEvent::clone() const
{
    return make<PropertyChangeEvent>(type(), _change);
}

}  // namespace aulivo
