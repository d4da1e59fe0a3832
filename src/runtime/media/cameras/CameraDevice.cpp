/*
 * Gives all who ask for a camera the same object while it lives, and shares one capture among all
 * who film it. film() hands out a pointer that keeps a Running alive; the device holds it only
 * weakly, so the capture ends with the last holder. Pictures go from the capture straight into the
 * Running's feed.
 */
#include "runtime/media/cameras/CameraDevice.h"

#include <algorithm>
#include <map>

#include "runtime/media/pictures/PictureFeed.h"
#include "runtime/object/Singletons.h"

namespace aulivo {
namespace {

/// Two objects for one camera would fight for its hardware.
using KnownCameras = std::map<int, std::weak_ptr<CameraDevice>>;

/// The length of a picture's side that a camera makes of a wish: an even one, which every encoder takes.
int sideFor(int wished, int present)
{
    constexpr int shortest = 2;
    constexpr int longest = 4096;
    // 641 becomes 640, 1 becomes 2, 5000 becomes 4096, and 0 or less keeps the present side.
    return wished > 0 ? std::clamp(wished - wished % 2, shortest, longest) : present;
}

}  // namespace

class CameraDevice::Running : public Session {
public:
    explicit Running(const std::shared_ptr<CameraDevice>& camera) : Session(camera), _camera(camera) {}

    std::shared_ptr<PictureFeed> feed = make<PictureFeed>();

private:
    std::shared_ptr<CameraDevice> _camera;  // whoever asks for it while it runs gets this one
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
    // Another name at this index means another camera, which needs an object of its own; the old
    // one lives on with its holders.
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
    constexpr double fastest = 60;
    const CameraMode mode{sideFor(width, _mode.width), sideFor(height, _mode.height),
                          framesPerSecond > 0 ? std::clamp(framesPerSecond, 1.0, fastest) : _mode.framesPerSecond};
    if (mode == _mode)
        return;
    _mode = mode;
    // Only a capture under way is opened anew. Otherwise film() uses the new mode when it opens
    // one.
    if (const auto running = _running.lock(); running && running->capture)
        open(*running);
}

void CameraDevice::setQuality(int bytesPerSecond, int quality)
{
    _bandwidth = std::max(0, bytesPerSecond);
    _quality = std::clamp(quality, 0, 100);
}

std::shared_ptr<PictureFeed> CameraDevice::film()
{
    auto running = _running.lock();
    if (!running) {
        running = std::make_shared<Running>(share(this));
        _running = running;
    }
    if (!running->capture)
        open(*running);
    // Owns the Running but points at its feed, so holding the feed keeps the hardware going.
    return {running, running->feed.get()};
}

void CameraDevice::makeWay()
{
    // The Running and its feed stay, so holders keep their pointer and get pictures again after
    // the next film().
    if (const auto running = _running.lock())
        running->capture.reset();
}

void CameraDevice::open(Running& running)
{
    // The old capture must let go of the camera before the new one takes it.
    running.capture.reset();
    // The receiver holds the feed alone: holding the Running, which owns the capture, would make a
    // ring that never ends.
    running.capture = CaptureDevices::instance().openCamera(
        index(), _mode,
        [feed = running.feed](std::shared_ptr<const VideoPicture> picture) { feed->show(std::move(picture)); });
}

}  // namespace aulivo
