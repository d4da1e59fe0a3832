#include "ui/HidableContainer.h"

#include "core/SeminarCoreUtils.h"
#include "runtime/input/PointerEvent.h"

namespace aulivo {

void HidableContainer::initialize()
{
    QZContainer::initialize();
    addEventListener(PointerEvent::press, {this, &HidableContainer::cancelDelayedHide});
    addEventListener(PointerEvent::release, {this, &HidableContainer::delayedHide});
    _delayedHideTimer->addEventListener(Timer::timerComplete, {this, &HidableContainer::onDelayOver});
    setForceShowMode(_startsForced);
}

void HidableContainer::show()
{
    setVisible(true);
    Tween::stop(this);
    if (!showTweenOption)
        return;
    Tween tween = *showTweenOption;
    tween.onComplete = {this, &HidableContainer::delayedHide};
    tween.run(share(this));
}

void HidableContainer::hide()
{
    cancelDelayedHide();
    hideNow();
}

void HidableContainer::onDelayOver()
{
    if (!_forceShowMode)
        hideNow();
}

void HidableContainer::hideNow()
{
    Tween::stop(this);
    if (!hideTweenOption)
        return;
    Tween tween = *hideTweenOption;
    tween.onComplete = {this, &HidableContainer::didCompleteContentHideTweenHandler};
    tween.run(share(this));
}

void HidableContainer::didCompleteContentHideTweenHandler()
{
    setVisible(false);
}

void HidableContainer::delayedHide()
{
    _delayedHideTimer->reset();
    _delayedHideTimer->start();
}

void HidableContainer::cancelDelayedHide()
{
    _delayedHideTimer->reset();
}

void HidableContainer::setForceShowMode(bool force)
{
    if (_forceShowMode == force)
        return;
    _forceShowMode = force;
    if (force)
        cancelDelayedHide();
    else
        delayedHide();
}

void HidableContainer::destroy()
{
    Tween::stop(this);
    removeEventListenersOf(this);
    cancelDelayedHide();
    _delayedHideTimer->removeEventListenersOf(this);
    SeminarCoreUtils::removeAllChildren(*this);
    QZContainer::destroy();
}

}  // namespace aulivo
