#pragma once

#include "runtime/media/capture/CaptureDevices.h"

namespace aulivo {

/// A moving picture and a soft tone, for played devices without camera or microphone. The hue of the picture is an
/// angle, from red at 0 to blue at a right one.
[[nodiscard]] std::unique_ptr<CaptureDevices::Capture> makeSyntheticCamera(const CameraMode& mode,
                                                                           CaptureDevices::PictureReceiver receiver,
                                                                           double hue);
[[nodiscard]] std::unique_ptr<CaptureDevices::Capture> makeSyntheticMicrophone(CaptureDevices::SoundReceiver receiver);

}  // namespace aulivo
