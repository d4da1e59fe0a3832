#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// How far a stream that is being watched runs behind.
class StreamObserverChangeEvent final : public EventClass<StreamObserverChangeEvent> {
public:
    static inline const QString DID_CHANGE_DELAY_TIME = u"didChangeDelayTime"_s;

    StreamObserverChangeEvent(const QString& type, double delaySec) : EventClass(type, delaySec) {}

    [[nodiscard]] double delaySec() const { return value().toNumber(); }
};

}  // namespace aulivo
