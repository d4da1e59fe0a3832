#pragma once

#include "runtime/value/Value.h"

/// What servers learn of the devices with which one of the audience speaks.
namespace aulivo::AudienceLocalDeviceInfo {

[[nodiscard]] bool isActiveCamera();
[[nodiscard]] bool isActiveMic();
[[nodiscard]] QString streamNameQuery();  ///< stands behind the stream's name

// For the center server
[[nodiscard]] Value cameraNameObject();     ///< {cameraName}
[[nodiscard]] Value cameraModeObject();     ///< {captureSize, fps, aspectRatio}
[[nodiscard]] Value cameraQualityObject();  ///< {bitrate, quality}
[[nodiscard]] Value micNameObject();        ///< {micName}

}  // namespace aulivo::AudienceLocalDeviceInfo
