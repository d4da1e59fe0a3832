#pragma once

#include <QString>
#include <memory>

namespace aulivo {

class CameraDevice;

/// The front and the back camera of a phone or tablet, and whether others see the own picture.
class LocalMobileCameraManager {
public:
    static void init();                ///< no camera is chosen, the own picture is on
    static void prepareEnterToLive();  ///< chooses the front camera in 4:3

    [[nodiscard]] static QString currentCameraPosition();  ///< "front", "back" or "unknown"
    [[nodiscard]] static std::shared_ptr<CameraDevice> currentCamera();
    // Choose it; machines that don't tell their cameras' positions use the first two
    static std::shared_ptr<CameraDevice> frontCamera();
    static std::shared_ptr<CameraDevice> backCamera();

    static void changeVideoOffMode(bool off);  ///< sends no picture, and tells the center server
    [[nodiscard]] static bool isVideoOffMode();
};

}  // namespace aulivo
