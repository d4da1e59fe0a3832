#pragma once

#include "ui/QZContainer.h"

namespace aulivo {

class CameraDevice;
class HumanoidContainer;
class VideoComponent;

/// The own picture, as others would see it; a figure while it is off. The camera runs only while somebody is there.
class SelfVideoComponent final : public QZContainer {
public:
    SelfVideoComponent(std::shared_ptr<CameraDevice> initCam, bool initAvatarVisible);

    void attachCamera(const std::shared_ptr<CameraDevice>& camera);  ///< shown only if cameras are permitted
    void changeAvatarVisible(bool visible);
    void layout() override;
    void destroy() override;

protected:
    void initialize() override;

private:
    void runCamera();

    std::shared_ptr<CameraDevice> _camera;
    bool _initAvatarVisible;
    std::shared_ptr<VideoComponent> _video;
    std::shared_ptr<HumanoidContainer> _avatar;
};

}  // namespace aulivo
