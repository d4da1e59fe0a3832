/*
 * Hands out one shared object for each camera index and runs the hardware only while somebody
 * holds its pictures. pictures() makes a Running, and open() connects its capture to its feed. The
 * device itself refers to Running only weakly, so the callers' pointers decide how long the
 * capture lasts.
 */
#include "runtime/media/CameraDevice.h"

#include <algorithm>
#include <map>

#include "runtime/media/PictureFeed.h"
#include "runtime/object/Singletons.h"

namespace aulivo {
namespace {

/// Two objects for one camera would fight for its hardware.
using KnownCameras = std::map<int, std::weak_ptr<CameraDevice>>;

}  // namespace

class CameraDevice::Running : public Session {
public:
    using Session::Session;

    std::shared_ptr<PictureFeed> feed = make<PictureFeed>();
};

bool CameraDevice::isSupported()
{
    return !CaptureDevices::instance().cameras().empty();
}

QStringList CameraDevice::names()
{
    QStringList names;
    for (const auto& camera : CaptureDevices::instance().cameras())
        names += camera.name;
    return names;
}

std::shared_ptr<CameraDevice> CameraDevice::get(int index)
{
    const auto cameras = CaptureDevices::instance().cameras();
    if (index < 0 || index >= static_cast<int>(cameras.size()))
        return nullptr;
    auto& known = (*Singletons::get<KnownCameras>([] { return std::make_shared<KnownCameras>(); }))[index];
    auto camera = known.lock();
    // The list may change while objects live: when another name has moved to this index, a new
    // object replaces the known one, and earlier holders keep theirs.
    if (!camera || camera->name() != cameras[index].name) {
        camera = make<CameraDevice>(index, cameras[index]);
        known = camera;
    }
    return camera;
}

QString CameraDevice::permission()
{
    return CaptureDevices::instance().permission(CaptureDevices::Kind::Camera);
}

CameraDevice::CameraDevice(int index, const CaptureDevices::Camera& description)
    : CaptureDevice(CaptureDevices::Kind::Camera, index, description.name), _position(description.position)
{
}

void CameraDevice::setMode(int width, int height, double framesPerSecond,
                           bool /*keepSize: any size can be had at any rate*/)
{
    constexpr int largest = 4096;
    constexpr double fastest = 60;
    const CameraMode mode{std::clamp(width, 1, largest), std::clamp(height, 1, largest),
                          std::clamp(framesPerSecond, 1.0, fastest)};
    // Going on would close and reopen a running camera for nothing.
    if (mode == _mode)
        return;
    _mode = mode;
    // The feed outlives the reopening, so its holders need not ask again. With nobody holding it,
    // the mode waits for the next pictures().
    if (const auto running = _running.lock())
        open(*running);
}

void CameraDevice::setQuality(int bytesPerSecond, int quality)
{
    _bandwidth = std::max(0, bytesPerSecond);
    _quality = std::clamp(quality, 0, 100);
}

std::shared_ptr<PictureFeed> CameraDevice::pictures()
{
    auto running = _running.lock();
    if (!running) {
        running = std::make_shared<Running>(share(this));
        _running = running;
        open(*running);
    }
    // Points to the feed but shares ownership of Running, so that holding the feed keeps the
    // capture open.
    return {running, running->feed.get()};
}

void CameraDevice::open(Running& running)
{
    // The old capture has to let go of the camera before the new one asks for it; assignment alone
    // would open first. The receiver holds just the feed, because holding Running, which owns the
    // capture, would keep both alive for good.
    running.capture.reset();
    running.capture = CaptureDevices::instance().openCamera(
        index(), _mode,
        [feed = running.feed](std::shared_ptr<const VideoPicture> picture) { feed->show(std::move(picture)); });
}

}  // namespace aulivo
