/*
 * Builds a bubbling focus event that keeps the keyboard's area.
 */
#include "runtime/input/FocusEvent.h"

namespace aulivo {

FocusEvent::FocusEvent(const QString& type, QRectF keyboardArea)
    : EventClass(type, {}, true), _keyboardArea(keyboardArea)
{
}

}  // namespace aulivo
