/*
 * Turns pointer events into a pressed flag that the skin makes visible. A press sets it, a release
 * or roll-out clears it, and a new skin, a change of enabling or leaving the stage resets it.
 */
#include "runtime/kit/PushButton.h"

#include "runtime/input/PointerEvent.h"

namespace aulivo {

void PushButton::initialize()
{
    SkinnableComponent::initialize();
    setPointerChildrenEnabled(false);  // press and release must hit the same node, whatever the skin shows meanwhile
    addEventListener(PointerEvent::press, {this, &PushButton::press});
    addEventListener({PointerEvent::release, PointerEvent::rollOut}, {this, &PushButton::release});
}

void PushButton::setSkin(const std::shared_ptr<Skin>& skin)
{
    // Cleared first, because the base call asks state() which look the new skin has to show.
    _isPressed = false;
    SkinnableComponent::setSkin(skin);
}

void PushButton::setEnabled(bool enabled)
{
    if (enabled == isEnabled())
        return;
    _isPressed = false;
    SkinnableComponent::setEnabled(enabled);
}

void PushButton::setPressed(bool pressed)
{
    if (pressed == _isPressed)
        return;
    _isPressed = pressed;
    showState();
}

QString PushButton::state() const
{
    return isEnabled() && _isPressed ? ControlState::down : SkinnableComponent::state();
}

void PushButton::arrange()
{
    SkinnableComponent::arrange();
    // The invisible rectangle catches the pointer over the full box and is redrawn only for a new
    // size.
    if (_touchSize == QSizeF(width(), height()))
        return;
    _touchSize = {width(), height()};
    graphics().clear();
    graphics().beginFill(0, 0);
    graphics().drawRect(0, 0, width(), height());
}

void PushButton::leftStage()
{
    setPressed(false);
    SkinnableComponent::leftStage();
}

}  // namespace aulivo
