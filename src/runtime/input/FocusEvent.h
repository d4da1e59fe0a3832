#pragma once

#include <QRectF>

#include "runtime/event/EventClass.h"

namespace aulivo {

/// Keyboard focus and soft keyboard; both bubble. "softKeyboardDeactivate" comes each time a text field loses the
/// focus, even where there is no soft keyboard; "softKeyboardActivate" never comes there.
class FocusEvent : public EventClass<FocusEvent> {
public:
    static inline const QString focusIn = QStringLiteral("focusIn");
    static inline const QString focusOut = QStringLiteral("focusOut");
    static inline const QString keyboardActivate = QStringLiteral("softKeyboardActivate");
    static inline const QString keyboardDeactivate = QStringLiteral("softKeyboardDeactivate");

    explicit FocusEvent(const QString& type, QRectF keyboardArea = {});

    [[nodiscard]] QRectF keyboardArea() const { return _keyboardArea; }

private:
    QRectF _keyboardArea;
};

}  // namespace aulivo
