#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// What a connection or stream has to tell about itself: `info` holds at least "code".
class StatusEvent : public EventClass<StatusEvent> {
public:
    static inline const QString netStatus = QStringLiteral("netStatus");

    explicit StatusEvent(Value info, const QString& type = netStatus);

    [[nodiscard]] const Value& info() const { return value(); }
    [[nodiscard]] QString code() const { return info()["code"].toText(); }
};

}  // namespace aulivo
