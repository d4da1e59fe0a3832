#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// The user has thrown a page aside and wants to see the one before it, or the next.
class ModeChangeableModeEvent final : public EventClass<ModeChangeableModeEvent> {
public:
    static inline const QString TO_PREV = u"toPrev"_s;
    static inline const QString TO_NEXT = u"toNext"_s;

    explicit ModeChangeableModeEvent(const QString& type) : EventClass(type) {}
};

}  // namespace aulivo
