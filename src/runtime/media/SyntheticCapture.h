#pragma once

#include "runtime/media/CaptureDevices.h"

namespace aulivo {

/// A moving picture and a soft tone, for machines without camera or microphone.
[[nodiscard]] std::unique_ptr<CaptureDevices::Capture> makeSyntheticCamera(const CameraMode& mode,
                                                                           CaptureDevices::PictureReceiver receiver);
[[nodiscard]] std::unique_ptr<CaptureDevices::Capture> makeSyntheticMicrophone(CaptureDevices::SoundReceiver receiver);

}  // namespace aulivo
