/*
 * Listens to the local camera and microphone and passes their changes to the center server. A new
 * camera is told of at once, unless a host publishes as H.264: then the news waits until the new
 * stream has started. Changes of mode or quality are told of directly, and nothing is sent for a
 * device that is missing.
 */
#include "business/room/LocalMediaObserver.h"

#include "foundation/LiveCore.h"
#include "foundation/users/MyUserData.h"
#include "foundation/video/HostPublishStream.h"
#include "media/LocalCamera.h"
#include "media/LocalMicrophone.h"
#include "net/LiveServerConnectionManager.h"

namespace aulivo {
namespace {

std::shared_ptr<CameraDevice> camera()
{
    return LocalCamera::getInstance()->camera();
}

/// Another camera means another stream then: what is told has to wait for it.
bool publishesAnew()
{
    return MyUserData::getInstance()->asHost() && LiveCore::publishAsH264();
}

void notice(const QString& method, std::vector<Value::Entry> what)
{
    tellCenter(method, {Value::record(std::move(what))});
}

}  // namespace

void LocalMediaObserver::initialize()
{
    // This local hides the function camera() within this method: it is the LocalCamera that
    // dispatches the events, not the device.
    const auto camera = LocalCamera::getInstance();
    camera->addEventListener(LocalCameraEvent::WILL_CHANGE, {this, &LocalMediaObserver::cameraWillChange});
    camera->addEventListener(LocalCameraEvent::CHANGE, {this, &LocalMediaObserver::cameraDidChange});
    camera->addEventListener(LocalCameraEvent::UPDATE_MODE, {this, &LocalMediaObserver::noticeCameraMode});
    camera->addEventListener(LocalCameraEvent::UPDATE_QUALITY, {this, &LocalMediaObserver::noticeCameraQuality});
    LocalMicrophone::getInstance()->addEventListener(LocalMicrophoneEvent::CHANGE,
                                                     {this, &LocalMediaObserver::noticeMicrophone});
}

void LocalMediaObserver::cameraWillChange()
{
    // The listener is added ahead of the change, so the start of the new stream cannot slip by
    // before anyone listens.
    if (camera() && publishesAnew())
        HostPublishStream::getInstance()->addEventListener(StatusEvent::netStatus,
                                                           {this, &LocalMediaObserver::onPublishStatus});
}

void LocalMediaObserver::onPublishStatus(StatusEvent& event)
{
    // Other statuses of the stream leave the listener in place, so it goes on waiting for the
    // start.
    if (event.code() != u"NetStream.Publish.Start")
        return;
    // One change gives one notice: without this, a later start of the stream would report the
    // camera again.
    HostPublishStream::getInstance()->removeEventListenersOf(this);
    noticeCamera();
}

void LocalMediaObserver::cameraDidChange()
{
    // When the camera is published anew, onPublishStatus() tells of it instead; telling here too
    // would be early and double.
    if (!publishesAnew())
        noticeCamera();
}

void LocalMediaObserver::noticeCamera()
{
    if (!camera())
        return;
    // The name goes first, then the mode and quality of that camera, so the server gets a full
    // description after each change.
    notice(u"noticeChangeCamera"_s, {{u"cameraName"_s, camera()->name()}});
    noticeCameraMode();
    noticeCameraQuality();
}

void LocalMediaObserver::noticeCameraMode()
{
    if (const auto used = camera())
        notice(u"noticeUpdateCameraMode"_s, {{u"captureSize"_s, LocalCamera::getInstance()->captureSize()},
                                             {u"fps"_s, used->framesPerSecond()},
                                             {u"aspectRatio"_s, LocalCamera::getInstance()->aspect}});
}

void LocalMediaObserver::noticeCameraQuality()
{
    if (const auto used = camera())
        notice(u"noticeUpdateCameraQuality"_s,
               {{u"bitrate"_s, LocalCamera::getInstance()->kbitPerSecond()}, {u"quality"_s, used->quality()}});
}

void LocalMediaObserver::noticeMicrophone()
{
    if (const auto microphone = LocalMicrophone::getInstance()->microphone())
        notice(u"noticeChangeMic"_s, {{u"micName"_s, microphone->name()}});
}

}  // namespace aulivo
