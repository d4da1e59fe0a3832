/*
 * Names the button presses that checker panels dispatch. The type string tells which button it
 * was, as the class adds no data of its own.
 */
#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// A button of a checker panel was pressed.
class CheckerPanelEvent final : public EventClass<CheckerPanelEvent> {
public:
    static inline const QString CLICKED_START_BUTTON = QStringLiteral("CLICKED_START_BUTTON");
    static inline const QString CLICKED_ADVANCED_MODE_BUTTON = QStringLiteral("CLICKED_ADVANCED_MODE_BUTTON");
    // CheckerSummaryResultPanel passes this on from its result containers.
    static inline const QString CLICKED_SHOW_DETAILED_RESULT_BUTTON =
        QStringLiteral("CLICKED_SHOW_DETAILED_RESULT_BUTTON");
    static inline const QString CLICKED_FORCE_STOP_BUTTON = QStringLiteral("CLICKED_FORCE_STOP_BUTTON");

    using EventClass::EventClass;
};

}  // namespace aulivo
