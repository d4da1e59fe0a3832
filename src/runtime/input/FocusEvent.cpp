#include "runtime/input/FocusEvent.h"

namespace aulivo {

FocusEvent::FocusEvent(const QString& type, QRectF keyboardArea) : Event(type, {}, true), _keyboardArea(keyboardArea) {}

std::shared_ptr<Event> FocusEvent::clone() const
{
    return make<FocusEvent>(type(), _keyboardArea);
}

}  // namespace aulivo
