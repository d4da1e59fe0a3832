#include "runtime/media/SystemCameras.h"

#include <linux/videodev2.h>

#include <QDir>

#include "runtime/media/CameraFile.h"
#include "runtime/media/CameraFormat.h"
#include "runtime/media/SystemCamera.h"
#include "runtime/object/Error.h"

namespace aulivo {
namespace {

/// None for other devices, such as those that tell how a camera's pictures were taken, and for the parts of built-in
/// cameras, which send nothing until a program has joined them up.
std::optional<QString> nameOfCamera(const QString& path)
{
    try {
        const CameraFile camera(path);
        v4l2_capability abilities{};
        const bool sendsPictures = camera.ask(VIDIOC_QUERYCAP, abilities) &&
                                   abilities.device_caps & V4L2_CAP_VIDEO_CAPTURE &&
                                   abilities.device_caps & V4L2_CAP_STREAMING &&
                                   !(abilities.device_caps & V4L2_CAP_IO_MC) && CameraFormat::choose(camera, {});
        return sendsPictures ? std::optional(QString::fromUtf8(reinterpret_cast<const char*>(abilities.card)))
                             : std::nullopt;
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
