#pragma once

#include "runtime/object/Singleton.h"
#include "ui/AbstractQZStageOrientationEventDispatcherCore.h"

namespace aulivo {

/// Passes on the orientation events of whatever watches the stage, so that views need to subscribe only once.
/// Nobody watches the stage for it yet: views hear of its new size.
class QZStageOrientationEventDispatcher final : public Singleton<QZStageOrientationEventDispatcher, EventSource> {
public:
    using Singleton::Singleton;

    void setCore(const std::shared_ptr<AbstractQZStageOrientationEventDispatcherCore>& core);  ///< none: silence

private:
    void passOn(Event& event) { dispatchEvent(share(&event)); }

    std::shared_ptr<AbstractQZStageOrientationEventDispatcherCore> _core;
};

}  // namespace aulivo
