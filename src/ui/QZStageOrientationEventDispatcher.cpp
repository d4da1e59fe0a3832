#include "ui/QZStageOrientationEventDispatcher.h"

#include "runtime/object/Singletons.h"
#include "ui/QZStageOrientationEvent.h"

namespace aulivo {

std::shared_ptr<QZStageOrientationEventDispatcher> QZStageOrientationEventDispatcher::getInstance()
{
    return Singletons::get<QZStageOrientationEventDispatcher>(
        [] { return make<QZStageOrientationEventDispatcher>(Key()); });
}

void QZStageOrientationEventDispatcher::setCore(
    const std::shared_ptr<AbstractQZStageOrientationEventDispatcherCore>& core)
{
    if (_core)
        _core->removeEventListenersOf(this);
    _core = core;
    if (!_core)
        return;
    for (const QString& type :
         {QZStageOrientationEvent::ORIENTATION_CHANGING, QZStageOrientationEvent::ORIENTATION_CHANGE})
        _core->addEventListener(type, {this, &QZStageOrientationEventDispatcher::passOn});
}

}  // namespace aulivo
