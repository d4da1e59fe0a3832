/*
 * Shows the user's own camera, with a figure laid over it while video is off. A new choice of
 * camera and the events of absence both lead to runCamera(), the one place where a device is put
 * on the display or taken off. The figure is switched separately and leaves the camera as it is.
 */
#include "components/speaking/SelfVideoComponent.h"

#include "app/Absence.h"
#include "components/video/HumanoidContainer.h"
#include "components/video/VideoComponent.h"
#include "media/MediaDevicePermissionManager.h"
#include "runtime/media/pictures/VideoDisplay.h"

namespace aulivo {

SelfVideoComponent::SelfVideoComponent(std::shared_ptr<CameraDevice> initCam, bool initAvatarVisible)
    : _camera(std::move(initCam)), _initAvatarVisible(initAvatarVisible)
{
}

void SelfVideoComponent::initialize()
{
    QZContainer::initialize();
    containment = Containment::Uncontained;
    setBackgroundVisible(false);
    _video = make<VideoComponent>();
    addChild(_video);
    _avatar = make<HumanoidContainer>();
    _avatar->containment = Containment::Uncontained;
    addChild(_avatar);
    // Followed only once _video exists, since runCamera() uses it unchecked.
    Absence::getInstance()->follow({Absence::userLeft, Absence::userReturned}, this, &SelfVideoComponent::runCamera);
    changeAvatarVisible(_initAvatarVisible);
}

void SelfVideoComponent::attachCamera(const std::shared_ptr<CameraDevice>& camera)
{
    if (std::exchange(_camera, camera) != camera)
        _video->display()->clear();  // else who chooses one that sends nothing goes on seeing the one before
    runCamera();
}

void SelfVideoComponent::runCamera()
{
    // Without permission the display is left alone. While the user is away nullptr is attached in
    // place of the camera; _camera keeps the choice, so the return can attach it again.
    if (MediaDevicePermissionManager::isAcceptCamera())
        _video->display()->attachCamera(Absence::getInstance()->isUnattended() ? nullptr : _camera);
}

void SelfVideoComponent::changeAvatarVisible(bool visible)
{
    _avatar->setVisible(visible);
}

void SelfVideoComponent::layout()
{
    QZContainer::layout();
    if (!_avatar)
        return;
    _video->setSize(width(), height());
    _avatar->setSize(width(), height());
}

void SelfVideoComponent::destroy()
{
    // Both parts are used unchecked, so initialize() must have run before.
    _video->destroy();
    _avatar->destroy();
    QZContainer::destroy();
}

}  // namespace aulivo
