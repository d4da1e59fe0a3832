#pragma once

#include <QStringList>

#include "runtime/media/capture/CaptureDevice.h"

namespace aulivo {

class PictureFeed;

/// One camera of the machine and its settings.
class CameraDevice final : public CaptureDevice {
public:
    [[nodiscard]] static bool isSupported();
    [[nodiscard]] static QStringList names();
    [[nodiscard]] static std::shared_ptr<CameraDevice> get(int index = 0);  ///< none when there is no such camera
    [[nodiscard]] static QString permission();  ///< "granted", "unknown", anything else a refusal

    CameraDevice(int index, const CaptureDevices::Camera& description);

    [[nodiscard]] const QString& position() const { return _position; }  ///< "front", "back" or other

    /// What is 0 stays as it is. The rest may come out a little different: read it back.
    void setMode(int width, int height, double framesPerSecond, bool keepSize = true);
    [[nodiscard]] int width() const { return _mode.width; }
    [[nodiscard]] int height() const { return _mode.height; }
    [[nodiscard]] double framesPerSecond() const { return _mode.framesPerSecond; }

    /// 0 bytes: as many as the quality takes. Quality 0 to 100, 0: what the bytes allow.
    void setQuality(int bytesPerSecond, int quality);
    [[nodiscard]] int bandwidth() const { return _bandwidth; }
    [[nodiscard]] int quality() const { return _quality; }

    bool isSent = true;         ///< off: streams go on without its picture, which can still be shown here
    int keyFrameInterval = 15;  ///< pictures
    bool loopback = false;      ///< stored only: the own picture is always shown as it was taken
    int motionLevel = 50;       ///< stored only, like the time-out
    int motionTimeoutMs = 2000;

    /// The hardware runs while somebody holds this. Publishing and showing share it.
    [[nodiscard]] std::shared_ptr<PictureFeed> film();
    /// Stops the hardware for another camera that can't run beside it, until somebody asks for the pictures again.
    void makeWay();

private:
    class Running;

    void open(Running& running);

    QString _position;
    CameraMode _mode;
    int _bandwidth = 16384;
    int _quality = 0;
    std::weak_ptr<Running> _running;
};

}  // namespace aulivo
