#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// A key went down or up; travels up from the focused node, or from the stage when none is focused.
class KeyEvent : public EventClass<KeyEvent> {
public:
    static inline const QString down = QStringLiteral("keyDown");
    static inline const QString up = QStringLiteral("keyUp");

    enum Code : int { Enter = 13, Menu = 16777234, Back = 16777238, Search = 16777247 };

    KeyEvent(const QString& type, int code);

    [[nodiscard]] int code() const { return _code; }

private:
    int _code;
};

}  // namespace aulivo
