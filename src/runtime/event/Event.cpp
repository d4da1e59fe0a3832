/*
 * Builds events and copies them for another dispatch.
 */
#include "runtime/event/Event.h"

#include "runtime/event/EventSource.h"

namespace aulivo {

Event::Event(QString type, Value value, bool bubbles, bool cancelable)
    : _type(std::move(type)), _value(std::move(value)), _bubbles(bubbles), _cancelable(cancelable)
{
}

// Delegating here leaves target, phase and the stop and prevent flags at their defaults, so a copy
// starts undispatched.
Event::Event(const Event& other) : Event(other._type, other._value, other._bubbles, other._cancelable) {}

std::shared_ptr<Event> Event::clone() const
{
    return make<Event>(_type, _value, _bubbles, _cancelable);
}

}  // namespace aulivo
