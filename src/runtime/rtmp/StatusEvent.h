#pragma once

#include "runtime/event/Event.h"

namespace aulivo {

/// What a connection or stream has to tell about itself: `info` holds at least "code".
class StatusEvent : public Event {
public:
    static inline const QString netStatus = QStringLiteral("netStatus");

    explicit StatusEvent(Value info, const QString& type = netStatus);

    [[nodiscard]] const Value& info() const { return payload(); }
    [[nodiscard]] QString code() const { return info()["code"].toText(); }
    [[nodiscard]] std::shared_ptr<Event> clone() const override;
};

}  // namespace aulivo
