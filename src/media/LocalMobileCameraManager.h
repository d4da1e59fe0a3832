#pragma once

#include <QString>
#include <memory>

namespace aulivo {

class CameraDevice;

/// The front and the back camera of a phone or tablet, and whether others see the own picture.
class LocalMobileCameraManager {
public:
    static void init();                ///< no camera is chosen, the own picture is on
    static void release();             ///< no camera is open; the user's choices hold
    static void prepareEnterToLive();  ///< opens one in 4:3: the front camera unless the user has chosen the other

    [[nodiscard]] static QString currentCameraPosition();  ///< "front", "back" or "unknown"
    [[nodiscard]] static std::shared_ptr<CameraDevice> currentCamera();
    // Choose it; machines that don't tell their cameras' positions use the first two
    static std::shared_ptr<CameraDevice> frontCamera();
    static std::shared_ptr<CameraDevice> backCamera();

    static void changeVideoOffMode(bool off);  ///< sends no picture, and tells the center server
    [[nodiscard]] static bool isVideoOffMode();
    static void repeatOrder();  ///< if it is off: the center server forgets that with each connection
};

}  // namespace aulivo
