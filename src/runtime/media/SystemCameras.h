#pragma once

#include "runtime/media/CameraPlaces.h"

namespace aulivo {

/// The cameras as Qt finds them.
class SystemCameras final : public CameraPlaces::Machine {
public:
    [[nodiscard]] std::vector<CameraPlaces::Device> cameras() override;
    [[nodiscard]] std::unique_ptr<CaptureDevices::Capture> open(const QByteArray& id, const CameraMode& mode,
                                                                CaptureDevices::PictureReceiver receiver) override;

private:
    bool _isLooking = false;  // from then on Qt does so by itself
};

}  // namespace aulivo
