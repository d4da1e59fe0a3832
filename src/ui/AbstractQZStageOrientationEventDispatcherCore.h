#pragma once

#include "runtime/event/EventSource.h"

namespace aulivo {

class Stage;

/// Base of what watches the stage's orientation and dispatches QZStageOrientationEvents.
class AbstractQZStageOrientationEventDispatcherCore : public EventSource {
public:
    virtual void destroy() { _stage.reset(); }

protected:
    explicit AbstractQZStageOrientationEventDispatcherCore(std::shared_ptr<Stage> stage) : _stage(std::move(stage)) {}

    [[nodiscard]] const std::shared_ptr<Stage>& stage() const { return _stage; }

private:
    std::shared_ptr<Stage> _stage;
};

}  // namespace aulivo
