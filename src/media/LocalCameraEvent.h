#pragma once

#include "media/LocalDeviceEvent.h"
#include "runtime/media/cameras/CameraDevice.h"

namespace aulivo {

class LocalCameraEvent final : public EventClass<LocalCameraEvent, LocalDeviceEvent<CameraDevice>> {
public:
    static inline const QString UPDATE_MODE = QStringLiteral("updateMode");        ///< size, rate or aspect
    static inline const QString UPDATE_QUALITY = QStringLiteral("updateQuality");  ///< bandwidth or quality

    using EventClass::EventClass;
};

}  // namespace aulivo
