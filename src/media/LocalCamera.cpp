/*
 * Keeps one camera chosen for the whole program and sets its size, rate and quality. A choice runs
 * through getCamera, which announces the change, readies the new device and only then puts it in
 * the old one's place. setMode and setQuality work on the chosen device and then tell listeners;
 * without a device they do nothing. The flags for video off and favored area live here instead, so
 * they outlast a device.
 */
#include "media/LocalCamera.h"

#include "app/localData/RememberedChoices.h"
#include "data/settings/LiveDefine.h"
#include "media/CameraAspectType.h"
#include "net/LiveSession.h"

namespace aulivo {

namespace {

// 128 bytes per second make one kilobit per second: 300 from the settings becomes a bandwidth of
// 38400, and kbitPerSecond() turns that back into 300.
constexpr double bytesPerKilobit = 1024.0 / 8;

void copySettings(const CameraDevice& from, CameraDevice& to, bool favorArea)
{
    to.keyFrameInterval = from.keyFrameInterval;
    to.loopback = from.loopback;
    to.motionLevel = from.motionLevel;
    to.motionTimeoutMs = from.motionTimeoutMs;
    to.setMode(from.width(), from.height(), from.framesPerSecond(), favorArea);
    to.setQuality(from.bandwidth(), from.quality());
}

}  // namespace

// Choosing

/// A stream that still has the last camera goes on without its picture, if that was off.
void LocalCamera::initialize()
{
    LocalDevice::initialize();
    // Set directly, after the device is let go: setVideoOff(false) before that would set isSent on
    // the old camera.
    _isVideoOff = false;
}

std::shared_ptr<CameraDevice> LocalCamera::getCamera(int index, bool keepQuality)
{
    if (!isAcceptCamera())
        return nullptr;
    // The camera in use comes back as the same object, without events and whatever keepQuality
    // says.
    if (camera() && index == this->index())
        return camera();
    // Told before the lookup, while device() is still the old one. When there is no camera of that
    // index, no CHANGE follows.
    tell(LocalCameraEvent::WILL_CHANGE);
    const auto next = CameraDevice::get(index);
    if (!next)
        return camera();
    RememberedChoices::setCameraName(next->name());
    if (camera())
        camera()->makeWay();  // those who show it turn to the next one only once that is chosen
    // Done before the new device is taken, so that listeners to CHANGE find it with its final
    // mode.
    if (camera() && keepQuality)
        copySettings(*camera(), *next, _favorArea);
    // isSent belongs to the device, so each new one must be given the flag, or the picture would
    // depend on which camera is chosen.
    next->isSent = !_isVideoOff;
    take(next);
    tell(LocalCameraEvent::CHANGE);
    return camera();
}

std::shared_ptr<CameraDevice> LocalCamera::getDefaultCamera(bool keepQuality)
{
    return getCamera(indexOf(RememberedChoices::cameraName()), keepQuality);
}

bool LocalCamera::getDefaultCameraAspectWide()
{
    return RememberedChoices::cameraAspectWide();
}

// Its picture

void LocalCamera::setVideoOff(bool off)
{
    _isVideoOff = off;
    if (camera())
        camera()->isSent = !off;
}

QString LocalCamera::captureSize() const
{
    return camera() ? u"%1x%2"_s.arg(camera()->width()).arg(camera()->height()) : QString();
}

double LocalCamera::kbitPerSecond() const
{
    return camera() ? camera()->bandwidth() / bytesPerKilobit : 0;
}

void LocalCamera::setMode(std::uint32_t width, std::uint32_t height, std::uint32_t fps, const QString& newAspect)
{
    if (!camera())
        return;
    camera()->setMode(static_cast<int>(width), static_cast<int>(height), fps, _favorArea);
    aspect = newAspect;
    tell(LocalCameraEvent::UPDATE_MODE);
}

void LocalCamera::setQuality(std::uint32_t bytesPerSecond, std::uint32_t quality)
{
    if (!camera())
        return;
    camera()->setQuality(static_cast<int>(bytesPerSecond), static_cast<int>(quality));
    tell(LocalCameraEvent::UPDATE_QUALITY);
}

void LocalCamera::setFavorArea(bool favorArea)
{
    _favorArea = favorArea;
    // The flag counts only when a mode is set, so the present mode is set once more. Listeners get
    // an UPDATE_MODE although the size asked for is the same.
    if (camera())
        setMode(static_cast<std::uint32_t>(camera()->width()), static_cast<std::uint32_t>(camera()->height()),
                static_cast<std::uint32_t>(camera()->framesPerSecond()), aspect);
}

void LocalCamera::setPropertyForCamera(bool isWide)
{
    const auto define = LiveDefine::getInstance();
    // The role is read once per call: if the user becomes host later, the numbers change only with
    // another call.
    const bool asHost = LiveSession::current()->myUser()->asHost();
    const auto number = [&](const NumberSetting& ofHosts, const NumberSetting& ofOthers) {
        return asHost ? ofHosts() : ofOthers();
    };
    const double width = isWide ? number(define->presenterWideCameraWidth, define->speakerWideCameraWidth)
                                : number(define->presenterCameraWidth, define->speakerCameraWidth);
    const double height = isWide ? number(define->presenterWideCameraHeight, define->speakerWideCameraHeight)
                                 : number(define->presenterCameraHeight, define->speakerCameraHeight);
    const double kbitPerSecond = number(define->presenterBandwidth, define->speakerBandwidth);

    setMode(Value(width).toUInt32(), Value(height).toUInt32(), Value(define->defaultFPS()).toUInt32(),
            isWide ? CameraAspectType::ASPECT_16_9 : CameraAspectType::ASPECT_4_3);
    // Remembered even without a camera, when setMode and setQuality return at once.
    RememberedChoices::setCameraAspectWide(isWide);
    setQuality(Value(kbitPerSecond * bytesPerKilobit).toUInt32(), Value(define->videoQuality()).toUInt32());
}

}  // namespace aulivo
