#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// The seminar has run for another second. The value is the time in milliseconds.
class LiveElapsedTimeManagerEvent final : public EventClass<LiveElapsedTimeManagerEvent> {
public:
    static inline const QString DID_UPDATE_TIME = u"didUpdateTime"_s;

    using EventClass::EventClass;
};

}  // namespace aulivo
