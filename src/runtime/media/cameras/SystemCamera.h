#pragma once

#include "runtime/media/capture/CaptureDevices.h"

namespace aulivo {

/// Pictures of one of the machine's cameras, in the size and at most at the rate of the mode. `path`: its file.
[[nodiscard]] std::unique_ptr<CaptureDevices::Capture> openSystemCamera(const QString& path, const CameraMode& mode,
                                                                        CaptureDevices::PictureReceiver receiver);

}  // namespace aulivo
