#pragma once

#include "media/LocalCameraEvent.h"
#include "media/LocalDevice.h"

namespace aulivo {

/// The one camera in use, for publishing and for showing the own picture. Remembers which it was.
class LocalCamera final : public LocalDevice<LocalCamera, CameraDevice, LocalCameraEvent> {
public:
    using LocalDevice::LocalDevice;

    /// The test says whether cameras may be opened; without one they may.
    static void setIsAcceptCameraFunc(AcceptTest test) { getInstance()->_isAccepted = std::move(test); }
    [[nodiscard]] static bool isAcceptCamera() { return getInstance()->_isAccepted(); }

    void initialize() override;

    [[nodiscard]] const std::shared_ptr<CameraDevice>& camera() const { return device(); }  ///< may be none

    /// Chooses the camera of that index and returns the chosen one: the last one when there is no such camera, none
    /// when it may not be opened. The new camera takes the old one's settings over.
    std::shared_ptr<CameraDevice> getCamera(int index = DEFAULT_INDEX, bool keepQuality = true);

    /// Off: nobody is sent its picture, nor that of a camera chosen later.
    void setVideoOff(bool off);
    [[nodiscard]] bool isVideoOff() const { return _isVideoOff; }

    // Of the chosen camera, for servers
    [[nodiscard]] QString captureSize() const;   ///< as in "320x240"; empty without camera
    [[nodiscard]] double kbitPerSecond() const;  ///< 0 without camera

    // These need a chosen camera
    void setMode(std::uint32_t width, std::uint32_t height, std::uint32_t fps, const QString& aspect);
    void setQuality(std::uint32_t bytesPerSecond, std::uint32_t quality);
    void setPropertyForCamera(bool isWide);  ///< as the seminar wants the own user's picture; remembers the shape

    QString aspect;  ///< a CameraAspectType; empty before the first mode

    // Nobody asks for these yet
    std::shared_ptr<CameraDevice> getDefaultCamera(bool keepQuality = true);  ///< the remembered one, else the first
    [[nodiscard]] static bool getDefaultCameraAspectWide();                   ///< as remembered
    [[nodiscard]] bool favorArea() const { return _favorArea; }
    void setFavorArea(bool favorArea);  ///< a camera that can't do both keeps the size rather than the rate

private:
    bool _favorArea = true;
    bool _isVideoOff = false;
};

}  // namespace aulivo
