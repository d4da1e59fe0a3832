#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

class QstaffDialogManagerEvent final : public EventClass<QstaffDialogManagerEvent> {
public:
    static inline const QString DID_UPDATE = QStringLiteral("didUpdate");  ///< time to read the texts anew
    static inline const QString DID_AUTH = QStringLiteral("didAuth");      ///< all taps were right

    using EventClass::EventClass;
};

}  // namespace aulivo
