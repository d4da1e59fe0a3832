#pragma once

#include "runtime/event/EventSource.h"
#include "runtime/media/capture/CaptureDevices.h"

namespace aulivo {

/// What cameras and microphones share. Dispatches "activity" when capturing begins (true) and ends (false), and
/// "permissionStatus" with the answer to a question for permission.
class CaptureDevice : public EventSource {
public:
    static inline const QString activity = QStringLiteral("activity");
    static inline const QString status = QStringLiteral("status");  ///< for systems that mute devices; desktops do not
    static inline const QString permissionStatus = QStringLiteral("permissionStatus");

    [[nodiscard]] int index() const { return _index; }
    [[nodiscard]] const QString& name() const { return _name; }
    void requestPermission();

protected:
    /// The hardware at work. Its end is the end of the activity.
    class Session {
    public:
        explicit Session(const std::shared_ptr<CaptureDevice>& device);
        ~Session();
        Session(const Session&) = delete;
        Session& operator=(const Session&) = delete;

        std::unique_ptr<CaptureDevices::Capture> capture;

    private:
        std::weak_ptr<CaptureDevice> _device;
    };

    CaptureDevice(CaptureDevices::Kind kind, int index, QString name);

private:
    CaptureDevices::Kind _kind;
    int _index;
    QString _name;
};

}  // namespace aulivo
