/*
 * Ties the use of camera and microphone to the permission that the device classes report.
 * initialize() hands the two checks to LocalCamera and LocalMicrophone, and requestPermission()
 * chains the questions, each starting once the one before it is settled.
 */
#include "media/MediaDevicePermissionManager.h"

#include "media/LocalCamera.h"
#include "media/LocalMicrophone.h"
#include "runtime/object/Error.h"

namespace aulivo {
namespace {

template <class Device>
bool isAccepted()
{
    return Device::isSupported() && Device::permission() == u"granted";
}

/// Goes on once the user has answered, or at once when there is nothing to ask.
template <class Device>
void ask(MediaDevicePermissionManager* asking, const std::function<void()>& next)
{
    const bool isUndecided = Device::isSupported() && Device::permission() == u"unknown";
    const auto device = isUndecided ? Device::get() : nullptr;
    if (!device)
        return next();
    // Registered before the request, so that an answer given during requestPermission() is heard.
    // The device is captured as a raw pointer: a shared one in its own listener would keep it
    // alive.
    device->addEventListener(Device::permissionStatus, {asking, [=, asked = device.get()] {
                                                            // Removed before going on, so that a later change of
                                                            // the status can't run the rest of the chain again.
                                                            asked->removeEventListenersOf(asking);
                                                            next();
                                                        }});
    try {
        device->requestPermission();
    } catch (const Error&) {
        device->removeEventListenersOf(asking);
        next();
    }
}

}  // namespace

void MediaDevicePermissionManager::initialize()
{
    LocalCamera::setIsAcceptCameraFunc(isAcceptCamera);
    LocalMicrophone::setIsMobile(true);
    LocalMicrophone::setIsAcceptMicFunc(isAcceptMic);
}

bool MediaDevicePermissionManager::isAcceptCamera()
{
    return isAccepted<CameraDevice>();
}

bool MediaDevicePermissionManager::isAcceptMic()
{
    return isAccepted<MicrophoneDevice>();
}

void MediaDevicePermissionManager::requestPermission()
{
    ask<CameraDevice>(this, [this] { ask<MicrophoneDevice>(this, [this] { dispatchEvent(complete); }); });
}

}  // namespace aulivo
