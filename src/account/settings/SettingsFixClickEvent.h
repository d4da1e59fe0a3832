#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// The server's address in the settings window is to be kept.
class SettingsFixClickEvent final : public EventClass<SettingsFixClickEvent> {
public:
    static inline const QString FIX = QStringLiteral("settingsFix");
    static inline const QString REQUEST_CLOSE = QStringLiteral("requestClose");  ///< and the window to be closed

    SettingsFixClickEvent(const QString& type, const QString& text) : EventClass(type, text) {}

    [[nodiscard]] QString text() const { return value().toText(); }  ///< as typed
};

}  // namespace aulivo
