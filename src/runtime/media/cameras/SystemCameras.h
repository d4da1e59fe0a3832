#pragma once

#include <QDateTime>
#include <map>

#include "runtime/media/cameras/CameraPlaces.h"

namespace aulivo {

/// The cameras as the system offers them: as files, which come and go.
class SystemCameras final : public CameraPlaces::Machine {
public:
    explicit SystemCameras(QString folder = u"/dev"_s) : _folder(std::move(folder)) {}

    [[nodiscard]] std::vector<CameraPlaces::Device> cameras() override;
    [[nodiscard]] std::unique_ptr<CaptureDevices::Capture> open(const QByteArray& id, const CameraMode& mode,
                                                                CaptureDevices::PictureReceiver receiver) override;

private:
    struct Known {
        QDateTime since;
        QString name;
    };

    QString _folder;
    std::map<QString, Known> _known;  // whoever asks a camera wakes it, so each tells its name just once
};

}  // namespace aulivo
