/*
 * Carries one whiteboard record to the listeners of "change". The event shares ownership of the
 * record and `value` hands out that same object, so a change made by one listener is seen by the
 * others.
 */
#pragma once

#include "data/whiteboard/WhiteboardEventData.h"
#include "runtime/event/EventClass.h"

namespace aulivo {

/// The user has drawn, pointed, moved or zoomed.
class WhiteboardLocalToolEvent final : public EventClass<WhiteboardLocalToolEvent> {
public:
    static inline const QString CHANGE = u"change"_s;

    explicit WhiteboardLocalToolEvent(std::shared_ptr<WhiteboardEventData> value)
        : EventClass(CHANGE), _value(std::move(value))
    {
    }

    [[nodiscard]] const std::shared_ptr<WhiteboardEventData>& value() const { return _value; }

private:
    std::shared_ptr<WhiteboardEventData> _value;
};

}  // namespace aulivo
