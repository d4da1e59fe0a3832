#pragma once

#include "runtime/event/EventSource.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

/// Asks the user for camera and microphone. From its making on, LocalCamera and LocalMicrophone open nothing that isn't
/// permitted.
class MediaDevicePermissionManager final : public Singleton<MediaDevicePermissionManager, EventSource> {
public:
    static inline const QString complete = QStringLiteral("complete");

    using Singleton::Singleton;

    [[nodiscard]] static bool isAcceptCamera();
    [[nodiscard]] static bool isAcceptMic();

    /// Asks for what was never decided, one after the other, and dispatches "complete" once, whatever the answers: at
    /// once when there is nothing to ask.
    void requestPermission();

protected:
    void initialize() override;
};

}  // namespace aulivo
