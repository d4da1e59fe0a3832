#pragma once

#include "runtime/event/Event.h"

namespace aulivo {

/// A view comes onto an in-container stack or leaves it.
class QZStackViewEvent final : public Event {
public:
    static inline const QString WILL_PUSH_VIEW = QStringLiteral("willPushView");
    static inline const QString DID_PUSH_VIEW = QStringLiteral("didPushView");
    static inline const QString WILL_POP_VIEW = QStringLiteral("willPopView");
    static inline const QString DID_POP_VIEW = QStringLiteral("didPopView");  ///< not when the stack became empty

    explicit QZStackViewEvent(const QString& type) : Event(type) {}
    [[nodiscard]] std::shared_ptr<Event> clone() const override { return make<QZStackViewEvent>(type()); }
};

}  // namespace aulivo
