#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// News of the account's login.
class QidAuthManagerEvent final : public EventClass<QidAuthManagerEvent> {
public:
    static inline const QString WILL_LOGIN = QStringLiteral("willLogin");
    // How each login ends
    static inline const QString DID_LOGIN = QStringLiteral("didLogin");
    static inline const QString REJECT_AUTH = QStringLiteral("rejectAuth");    ///< wrong ID or password
    static inline const QString FAILED_LOGIN = QStringLiteral("failedLogin");  ///< with a message
    static inline const QString DID_LOGOUT = QStringLiteral("didLogout");

    explicit QidAuthManagerEvent(const QString& type, const QString& errorMessage = QStringLiteral(""))
        : EventClass(type, errorMessage)
    {
    }

    [[nodiscard]] QString errorMessage() const { return value().toText(); }
};

}  // namespace aulivo
