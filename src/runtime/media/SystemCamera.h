#pragma once

#include "runtime/media/CaptureDevices.h"

class QCameraDevice;

namespace aulivo {

/// Pictures of one of the machine's cameras, in the size and at most at the rate of the mode.
[[nodiscard]] std::unique_ptr<CaptureDevices::Capture> openSystemCamera(const QCameraDevice& device,
                                                                        const CameraMode& mode,
                                                                        CaptureDevices::PictureReceiver receiver);

}  // namespace aulivo
