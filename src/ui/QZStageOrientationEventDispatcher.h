#pragma once

#include "ui/AbstractQZStageOrientationEventDispatcherCore.h"

namespace aulivo {

/// Passes on the orientation events of whatever watches the stage, so that views need to subscribe only once.
class QZStageOrientationEventDispatcher final : public EventSource {
    struct Key {};

public:
    explicit QZStageOrientationEventDispatcher(Key) {}
    static std::shared_ptr<QZStageOrientationEventDispatcher> getInstance();

    void setCore(const std::shared_ptr<AbstractQZStageOrientationEventDispatcherCore>& core);  ///< none: silence

private:
    void passOn(Event& event) { dispatchEvent(share(&event)); }

    std::shared_ptr<AbstractQZStageOrientationEventDispatcherCore> _core;
};

}  // namespace aulivo
