#pragma once

#include <QStringList>

#include "runtime/event/EventSource.h"
#include "runtime/media/CaptureDevices.h"

namespace aulivo {

class PictureFeed;

/// One camera of the machine and its settings. Dispatches "activity" when capturing begins (true) and ends (false), and
/// "permissionStatus" with the answer to a question for permission.
class CameraDevice final : public EventSource {
public:
    static inline const QString activity = QStringLiteral("activity");
    static inline const QString status =
        QStringLiteral("status");  ///< for systems that mute devices themselves; desktops do not
    static inline const QString permissionStatus = QStringLiteral("permissionStatus");

    [[nodiscard]] static bool isSupported();
    [[nodiscard]] static QStringList names();
    [[nodiscard]] static std::shared_ptr<CameraDevice> get(int index = 0);  ///< none when there is no such camera
    [[nodiscard]] static QString permission();  ///< "granted", "unknown", anything else a refusal
    void requestPermission();

    CameraDevice(int index, CaptureDevices::Camera description);

    [[nodiscard]] int index() const { return _index; }
    [[nodiscard]] const QString& name() const { return _description.name; }
    [[nodiscard]] const QString& position() const { return _description.position; }  ///< "front", "back" or other

    void setMode(int width, int height, double framesPerSecond, bool keepSize = true);
    [[nodiscard]] int width() const { return _mode.width; }
    [[nodiscard]] int height() const { return _mode.height; }
    [[nodiscard]] double framesPerSecond() const { return _mode.framesPerSecond; }

    void setQuality(int bytesPerSecond,
                    int quality);  ///< 0 bytes: as many as the quality takes; quality 0 to 100, 0: what the bytes allow
    [[nodiscard]] int bandwidth() const { return _bandwidth; }
    [[nodiscard]] int quality() const { return _quality; }

    int keyFrameInterval = 15;  ///< pictures
    bool loopback = false;      ///< stored only: the own picture is always shown as it was taken
    int motionLevel = 50;       ///< stored only, like the time-out
    int motionTimeoutMs = 2000;

    /// The hardware runs while somebody holds this. Publishing and showing share it.
    [[nodiscard]] std::shared_ptr<PictureFeed> pictures();

private:
    struct Running;

    void open(Running& running);

    int _index;
    CaptureDevices::Camera _description;
    CameraMode _mode;
    int _bandwidth = 16384;
    int _quality = 0;
    std::weak_ptr<Running> _running;
};

}  // namespace aulivo
