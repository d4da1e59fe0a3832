/*
 * Shows and hides an overlay with tweens and a one-shot timer. The end of the show tween restarts
 * the timer, and its completion hides the overlay unless force-show mode is on or a press still
 * holds it. Visibility is switched off when the hide tween completes, and each tween stops a
 * running one first.
 */
#include "ui/HidableContainer.h"

#include "core/SeminarCoreUtils.h"

namespace aulivo {

void HidableContainer::initialize()
{
    QZContainer::initialize();
    addEventListener(PointerEvent::press, {this, &HidableContainer::stayWhileHeld});
    _delayedHideTimer->addEventListener(Timer::timerComplete, {this, &HidableContainer::onDelayOver});
    // With _startsForced false this equals the initial mode, so setForceShowMode() returns early
    // and starts no delay.
    setForceShowMode(_startsForced);
}

void HidableContainer::stayWhileHeld()
{
    cancelDelayedHide();
    _hold = make<PointerDrag>(share<Node>(this), PointerDrag::Handler(),
                              PointerDrag::Handler(this, [this](QPointF) { delayedHide(); }));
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
    // A press held at this moment loses nothing: the handler given to the drag in stayWhileHeld()
    // calls delayedHide() for a new delay.
    const bool isHeld = _hold && !_hold->isOver();
    if (!_forceShowMode && !isHeld)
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
    _delayedHideTimer->restart();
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
    _hold = nullptr;
    cancelDelayedHide();
    SeminarCoreUtils::removeAllChildren(*this);
    QZContainer::destroy();
}

}  // namespace aulivo
