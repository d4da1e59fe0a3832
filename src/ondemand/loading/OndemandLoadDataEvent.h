#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// The outcome of reading a recording's data or a document.
class OndemandLoadDataEvent final : public EventClass<OndemandLoadDataEvent> {
public:
    static inline const QString DID_COMPLETE = u"didComplete"_s;
    static inline const QString DID_ERROR = u"didError"_s;

    using EventClass::EventClass;
};

}  // namespace aulivo
