/*
 * Passes type and text to the base, where text() reads the text back as the event's value.
 */
#include "runtime/event/ErrorEvent.h"

namespace aulivo {

ErrorEvent::ErrorEvent(const QString& type, const QString& text, int id) : EventClass(type, text), _id(id) {}

}  // namespace aulivo
