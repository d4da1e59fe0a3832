#pragma once

#include "runtime/event/EventSource.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

class StatusEvent;

/// Tells the center server which camera and microphone a host uses, and how. Once made it stays.
class LocalMediaObserver final : public Singleton<LocalMediaObserver> {
public:
    using Singleton::Singleton;

protected:
    void initialize() override;

private:
    void cameraWillChange();
    void cameraDidChange();
    void onPublishStatus(StatusEvent& event);
    static void noticeCamera();
    static void noticeCameraMode();
    static void noticeCameraQuality();
    static void noticeMicrophone();
};

}  // namespace aulivo
