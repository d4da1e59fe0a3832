/*
 * Stores one property change in an event that its listeners can read.
 */
#include "data/PropertyChangeEvent.h"

namespace aulivo {

PropertyChangeEvent::PropertyChangeEvent(const QString& type, Change change)
    : EventClass(type.isEmpty() ? PROPERTY_CHANGE : type), _change(std::move(change))
{
}

}  // namespace aulivo
