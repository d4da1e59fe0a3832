#pragma once

#include <QPointF>

#include "runtime/event/EventClass.h"

namespace aulivo {

/// The pointer (mouse or a single finger) did something. All but the roll events bubble.
class PointerEvent : public EventClass<PointerEvent> {
public:
    static inline const QString press = QStringLiteral("mouseDown");
    static inline const QString release = QStringLiteral("mouseUp");
    /// Press and release hit the same node; after the release.
    static inline const QString click = QStringLiteral("click");
    /// To the node that was pressed, wherever the pointer is now; before the click. Not once something around the node
    /// has taken the pointer from it, to scroll.
    static inline const QString pressEnd = QStringLiteral("pressEnd");
    /// To the stage, in place of the release: the system has taken the finger away, as for a gesture of its own.
    static inline const QString taken = QStringLiteral("pointerTaken");
    static inline const QString move = QStringLiteral("mouseMove");
    static inline const QString rollOver = QStringLiteral("rollOver");  ///< onto a node with all its children
    static inline const QString rollOut = QStringLiteral("rollOut");
    static inline const QString wheel = QStringLiteral("mouseWheel");

    PointerEvent(const QString& type, QPointF stagePosition, bool buttonHeld, int wheelSteps = 0);

    [[nodiscard]] QPointF stagePosition() const { return _stagePosition; }
    [[nodiscard]] QPointF localPosition() const;  ///< in the units of the current target
    [[nodiscard]] bool isButtonHeld() const { return _buttonHeld; }
    [[nodiscard]] int wheelSteps() const { return _wheelSteps; }  ///< positive toward the top

private:
    QPointF _stagePosition;
    bool _buttonHeld;
    int _wheelSteps;
};

}  // namespace aulivo
