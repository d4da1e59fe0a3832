#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// More of a recording's data has arrived.
class OndemandLoadDataProgressEvent final : public EventClass<OndemandLoadDataProgressEvent> {
public:
    static inline const QString DID_CHANGE_PROGRESS = u"didChangeProgress"_s;

    OndemandLoadDataProgressEvent(int loaded, int total) : EventClass(DID_CHANGE_PROGRESS), loaded(loaded), total(total)
    {
    }

    const int loaded;  ///< files
    const int total;
};

}  // namespace aulivo
