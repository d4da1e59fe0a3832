#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// A line or an object that was traced; the payload is the line's text or the object itself.
class DebugTraceEvent final : public EventClass<DebugTraceEvent> {
public:
    static inline const QString SEND_LOG = QStringLiteral("sendLog");
    static inline const QString SEND_DUMP_LOG = QStringLiteral("sendDumpLog");

    using EventClass::EventClass;
};

}  // namespace aulivo
