/*
 * Listens to one core at a time and dispatches its two orientation events again as its own.
 */
#include "ui/QZStageOrientationEventDispatcher.h"

#include "ui/QZStageOrientationEvent.h"

namespace aulivo {

void QZStageOrientationEventDispatcher::setCore(
    const std::shared_ptr<AbstractQZStageOrientationEventDispatcherCore>& core)
{
    // Otherwise a replaced core that lives on elsewhere would still be heard.
    if (_core)
        _core->removeEventListenersOf(this);
    _core = core;
    if (!_core)
        return;
    _core->addEventListener(
        {QZStageOrientationEvent::ORIENTATION_CHANGING, QZStageOrientationEvent::ORIENTATION_CHANGE},
        {this, &QZStageOrientationEventDispatcher::passOn});
}

}  // namespace aulivo
