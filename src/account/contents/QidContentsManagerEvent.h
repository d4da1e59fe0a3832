#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// What became of a wish to the account's contents.
class QidContentsManagerEvent final : public EventClass<QidContentsManagerEvent> {
public:
    static inline const QString DID_SCCESS_UPDATE_LIST = QStringLiteral("didSuccessUpdateList");
    static inline const QString DID_FAILED_UPDATE_LIST = QStringLiteral("didFailedUpdateList");
    static inline const QString DID_VALID_CONTENT = QStringLiteral("didValidContent");  ///< it was started
    static inline const QString DID_INVALID_CONTENT = QStringLiteral("didInvalidContent");

    explicit QidContentsManagerEvent(const QString& type, const QString& alertMessage = QStringLiteral(""))
        : EventClass(type, alertMessage)
    {
    }

    [[nodiscard]] QString alertMessage() const { return value().toText(); }
};

}  // namespace aulivo
