#include "runtime/event/ErrorEvent.h"

namespace aulivo {

ErrorEvent::ErrorEvent(const QString& type, const QString& text, int id) : Event(type, text), _id(id) {}

std::shared_ptr<Event> ErrorEvent::clone() const
{
    return make<ErrorEvent>(type(), text(), _id);
}

}  // namespace aulivo
