/*
 * Tells by its type whether a content was started, with a message for the failure.
 */
#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// A content was started, or could not be.
class PlayQidContentsActionEvent final : public EventClass<PlayQidContentsActionEvent> {
public:
    static inline const QString SUCCESS_PLAY = QStringLiteral("successPlay");
    static inline const QString FAILED_PLAY = QStringLiteral("failedPlay");

    // The message can be left out for SUCCESS_PLAY; errorMessage() then returns an empty text.
    explicit PlayQidContentsActionEvent(const QString& type, const QString& errorMessage = QStringLiteral(""))
        : EventClass(type, errorMessage)
    {
    }

    [[nodiscard]] QString errorMessage() const { return value().toText(); }
};

}  // namespace aulivo
