#pragma once

#include "runtime/media/capture/CaptureDevices.h"

namespace aulivo {

/// One of the microphones that the SoundServer names; without a name the desktop's choice. While it is away there is
/// silence.
[[nodiscard]] std::unique_ptr<CaptureDevices::Capture> openSystemMicrophone(std::string id, bool cancelsEcho,
                                                                            CaptureDevices::SoundReceiver receiver);

}  // namespace aulivo
