#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// The whiteboard server shall be told what the user has done.
class PresentationWhiteboardViewPortEvent final : public EventClass<PresentationWhiteboardViewPortEvent> {
public:
    static inline const QString REQUEST = u"request"_s;

    PresentationWhiteboardViewPortEvent(QString methodName, const Value& arg)
        : EventClass(REQUEST, arg), _methodName(std::move(methodName))
    {
    }

    [[nodiscard]] const QString& methodName() const { return _methodName; }
    [[nodiscard]] const Value& arg() const { return value(); }

private:
    QString _methodName;
};

}  // namespace aulivo
