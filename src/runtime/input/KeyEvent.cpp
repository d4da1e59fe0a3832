#include "runtime/input/KeyEvent.h"

namespace aulivo {

KeyEvent::KeyEvent(const QString& type, int code) : Event(type, {}, true, true), _code(code) {}

std::shared_ptr<Event> KeyEvent::clone() const
{
    return make<KeyEvent>(type(), _code);
}

}  // namespace aulivo
