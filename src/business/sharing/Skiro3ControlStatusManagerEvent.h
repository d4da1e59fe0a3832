#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// The sharing tool has fallen silent, or is heard again.
class Skiro3ControlStatusManagerEvent final : public EventClass<Skiro3ControlStatusManagerEvent> {
public:
    static inline const QString DID_SUCCESS_KEEP_ALIVE = u"didSuccessKeepAlive"_s;
    static inline const QString DID_FAIL_KEEP_ALIVE = u"didFailKeepAlive"_s;

    using EventClass::EventClass;
};

}  // namespace aulivo
