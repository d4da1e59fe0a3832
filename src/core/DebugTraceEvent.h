#pragma once

#include "runtime/event/Event.h"

namespace aulivo {

/// A line or an object that was traced; the payload is the line's text or the object itself.
class DebugTraceEvent final : public Event {
public:
    static inline const QString SEND_LOG = QStringLiteral("sendLog");
    static inline const QString SEND_DUMP_LOG = QStringLiteral("sendDumpLog");

    DebugTraceEvent(const QString& type, const Value& value) : Event(type, value) {}

    [[nodiscard]] const Value& value() const { return payload(); }
    [[nodiscard]] std::shared_ptr<Event> clone() const override { return make<DebugTraceEvent>(type(), value()); }
};

}  // namespace aulivo
