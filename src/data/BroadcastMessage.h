#pragma once

#include "runtime/value/Value.h"

namespace aulivo {

/// The envelope of a message on a communication stream.
struct BroadcastMessage {
    // Whom a message is meant for; any other code means everybody
    static inline const QString TO_ALL = QStringLiteral("0");
    static inline const QString TO_WITHOUT_USER = QStringLiteral("1");  ///< all but the sender
    static inline const QString TO_PRESENTER_ONLY = QStringLiteral("2");
    static inline const QString TO_ASSISTANT_ONLY = QStringLiteral("3");
    static inline const QString TO_HOSTS = QStringLiteral("4");
    static inline const QString TO_AUDIENCE_ONLY = QStringLiteral("5");

    static BroadcastMessage create(const Value& data);

    QString method;  ///< the remote event
    Value result;    ///< its payload
    QString to = TO_ALL;
    QString from;  ///< pid of the sender
};

}  // namespace aulivo
