#include "runtime/event/Event.h"

#include "runtime/event/EventSource.h"

namespace aulivo {

Event::Event(QString type, Value payload, bool bubbles, bool cancelable)
    : _type(std::move(type)), _payload(std::move(payload)), _bubbles(bubbles), _cancelable(cancelable)
{
}

std::shared_ptr<Event> Event::clone() const
{
    return make<Event>(_type, _payload, _bubbles, _cancelable);
}

}  // namespace aulivo
