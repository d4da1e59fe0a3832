#include "runtime/media/cameras/SystemCameras.h"

#include <linux/videodev2.h>

#include <QDir>

#include "runtime/media/cameras/CameraFile.h"
#include "runtime/media/cameras/CameraFormat.h"
#include "runtime/media/cameras/SystemCamera.h"
#include "runtime/object/Error.h"

namespace aulivo {
namespace {

bool knowsItsRate(const CameraFile& camera, const CameraFormat& format)
{
    v4l2_streamparm present{.type = V4L2_BUF_TYPE_VIDEO_CAPTURE};
    const v4l2_fract& time = present.parm.capture.timeperframe;
    return format.framesPerSecond > 0 ||
           (camera.ask(VIDIOC_G_PARM, present) && time.numerator > 0 && time.denominator > 0);
}

/// None for other devices, such as those that tell how a camera's pictures were taken, and for the parts of built-in
/// cameras, which send nothing until they have been joined up. Where the system has done that, they know their rate.
std::optional<QString> nameOfCamera(const QString& path)
{
    try {
        const CameraFile camera(path);
        v4l2_capability abilities{};
        const bool sendsPictures = camera.ask(VIDIOC_QUERYCAP, abilities) &&
                                   abilities.device_caps & V4L2_CAP_VIDEO_CAPTURE &&
                                   abilities.device_caps & V4L2_CAP_STREAMING;
        const auto format = sendsPictures ? CameraFormat::choose(camera, {}) : std::nullopt;
        const bool mayBePart = abilities.device_caps & V4L2_CAP_IO_MC;
        if (!format || (mayBePart && !knowsItsRate(camera, *format)))
            return {};
        return QString::fromUtf8(reinterpret_cast<const char*>(abilities.card));
    } catch (const Error&) {
        return {};  // it may be had later, once the system has made it the user's
    }
}

}  // namespace

std::vector<CameraPlaces::Device> SystemCameras::cameras()
{
    std::vector<CameraPlaces::Device> all;
    std::map<QString, Known> known;
    for (const QFileInfo& file : QDir(_folder).entryInfoList({u"video*"_s}, QDir::System)) {
        const QString path = file.filePath();
        const QDateTime since = file.metadataChangeTime();
        const auto before = _known.find(path);
        const bool isUntouched = before != _known.end() && before->second.since == since;
        const auto name = isUntouched ? before->second.name : nameOfCamera(path);
        if (!name)
            continue;
        known[path] = {since, *name};
        all.push_back({QFile::encodeName(path), {*name, u"unknown"_s}});
    }
    _known = std::move(known);
    return all;
}

std::unique_ptr<CaptureDevices::Capture> SystemCameras::open(const QByteArray& id, const CameraMode& mode,
                                                             CaptureDevices::PictureReceiver receiver)
{
    return openSystemCamera(QFile::decodeName(id), mode, std::move(receiver));
}

}  // namespace aulivo
