#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// What becomes of the shared desktop that a seat shows.
class DesktopSharingVideoComponentModelEvent final : public EventClass<DesktopSharingVideoComponentModelEvent> {
public:
    // The value is the DesktopSharingStatusData, or none for a recording
    static inline const QString DID_START_DESKTOP_SHARING = u"didStartDesktopSharing"_s;
    static inline const QString DID_UPDATE_DESKTOP_SHARING_CHANGE_CAPTURE_SIZE =
        u"didUpdateDesktopSharingChangeCaptureSize"_s;

    // Without a value
    static inline const QString DID_TERMINATE_DESKTOP_SHARING = u"didTerminateDesktopSharing"_s;
    static inline const QString DID_ERROR_VALIDATION_NOT_DESKTOP_SHARING =
        u"didErrorValidationNotDesktopSharing"_s;  ///< nothing is shared that could be played

    using EventClass::EventClass;
};

}  // namespace aulivo
