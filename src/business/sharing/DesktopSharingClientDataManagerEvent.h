#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// Another desktop is shared, or none any more.
class DesktopSharingClientDataManagerEvent final : public EventClass<DesktopSharingClientDataManagerEvent> {
public:
    /// The value is the DesktopSharingStatusData, or none.
    static inline const QString DID_UPDATE_DESKTOP_SHARING_STATUS_DATA = u"didUpdateDesktopSharingStatusData"_s;

    using EventClass::EventClass;
};

}  // namespace aulivo
