#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// A view comes onto an in-container stack or leaves it.
class QZStackViewEvent final : public EventClass<QZStackViewEvent> {
public:
    static inline const QString WILL_PUSH_VIEW = QStringLiteral("willPushView");
    static inline const QString DID_PUSH_VIEW = QStringLiteral("didPushView");
    static inline const QString WILL_POP_VIEW = QStringLiteral("willPopView");
    static inline const QString DID_POP_VIEW = QStringLiteral("didPopView");  ///< not when the stack became empty

    using EventClass::EventClass;
};

}  // namespace aulivo
