#include "runtime/media/SystemCameras.h"

#include <QCameraDevice>
#include <QCoreApplication>
#include <QDir>
#include <QFile>
#include <QLibraryInfo>
#include <QMediaDevices>
#include <QVersionNumber>

#include "runtime/media/SystemCamera.h"

#include <linux/videodev2.h>
#include <sys/ioctl.h>

namespace aulivo {
namespace {

constexpr auto backend = "QT_MEDIA_BACKEND";

/// Left to itself, Qt 6.4 looks for cameras by plugins of GStreamer, which few machines have.
void chooseBackend()
{
    if (!qEnvironmentVariableIsSet(backend))
        qputenv(backend, "ffmpeg");
}
Q_COREAPP_STARTUP_FUNCTION(chooseBackend)  // before there are threads that read the environment

QString positionName(QCameraDevice::Position position)
{
    switch (position) {
    case QCameraDevice::FrontFace: return u"front"_s;
    case QCameraDevice::BackFace: return u"back"_s;
    default: return u"unknown"_s;
    }
}

/// Whether it tells a range of sizes or rates, as TV sticks do, and not each one.
bool tellsRange(const QString& path)
{
    QFile camera(path);
    v4l2_capability abilities{};
    if (!camera.open(QFile::ReadOnly | QFile::Unbuffered) || ioctl(camera.handle(), VIDIOC_QUERYCAP, &abilities) < 0 ||
        !(abilities.capabilities & V4L2_CAP_VIDEO_CAPTURE))
        return false;
    v4l2_fmtdesc format{.type = V4L2_BUF_TYPE_VIDEO_CAPTURE};
    for (; ioctl(camera.handle(), VIDIOC_ENUM_FMT, &format) == 0; ++format.index) {
        v4l2_frmsizeenum size{.pixel_format = format.pixelformat};
        for (; ioctl(camera.handle(), VIDIOC_ENUM_FRAMESIZES, &size) == 0; ++size.index) {
            if (size.type != V4L2_FRMSIZE_TYPE_DISCRETE)
                return true;
            v4l2_frmivalenum rate{
                .pixel_format = format.pixelformat, .width = size.discrete.width, .height = size.discrete.height};
            if (ioctl(camera.handle(), VIDIOC_ENUM_FRAMEINTERVALS, &rate) == 0 &&
                rate.type != V4L2_FRMIVAL_TYPE_DISCRETE)
                return true;
        }
    }
    return false;
}

/// Qt 6.4 would look at such a camera for ever, and the window would stand still: better none at all.
bool canQtLook()
{
    if (QLibraryInfo::version() >= QVersionNumber(6, 8) || qgetenv(backend) != "ffmpeg")
        return true;
    const QDir devices(u"/dev"_s);
    return std::ranges::none_of(devices.entryList({u"video*"_s}, QDir::System),
                                [&](const QString& name) { return tellsRange(devices.filePath(name)); });
}

}  // namespace

std::vector<CameraPlaces::Device> SystemCameras::cameras()
{
    _isLooking = _isLooking || canQtLook();
    if (!_isLooking)
        return {};
    std::vector<CameraPlaces::Device> all;
    for (const QCameraDevice& device : QMediaDevices::videoInputs())
        all.push_back({device.id(), {device.description(), positionName(device.position())}});
    return all;
}

std::unique_ptr<CaptureDevices::Capture> SystemCameras::open(const QByteArray& id, const CameraMode& mode,
                                                             CaptureDevices::PictureReceiver receiver)
{
    const auto devices = QMediaDevices::videoInputs();
    const auto device = std::ranges::find(devices, id, &QCameraDevice::id);
    return device == devices.end() ? nullptr : openSystemCamera(*device, mode, std::move(receiver));
}

}  // namespace aulivo
