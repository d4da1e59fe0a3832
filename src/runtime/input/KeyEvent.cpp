/*
 * Hands the type to the event base and keeps the key's code, which stays fixed afterwards.
 */
#include "runtime/input/KeyEvent.h"

namespace aulivo {

KeyEvent::KeyEvent(const QString& type, int code) : EventClass(type, {}, true, true), _code(code) {}

}  // namespace aulivo
