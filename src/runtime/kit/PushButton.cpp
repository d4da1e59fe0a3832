#include "runtime/kit/PushButton.h"

#include "runtime/input/PointerEvent.h"

namespace aulivo {

void PushButton::initialize()
{
    SkinnableComponent::initialize();
    setPointerChildrenEnabled(false);  // press and release must hit the same node, whatever the skin shows meanwhile
    listenToPointer(true);
}

void PushButton::setSkin(const std::shared_ptr<Skin>& skin)
{
    _isPressed = false;
    SkinnableComponent::setSkin(skin);
}

void PushButton::setEnabled(bool enabled)
{
    if (enabled == isEnabled())
        return;
    _isPressed = false;
    SkinnableComponent::setEnabled(enabled);
    listenToPointer(enabled);
}

void PushButton::listenToPointer(bool on)
{
    listen(on, PointerEvent::press, {this, &PushButton::press});
    listen(on, PointerEvent::release, {this, &PushButton::release});
    listen(on, PointerEvent::rollOut, {this, &PushButton::release});
}

void PushButton::listen(bool on, const QString& type, const EventHandler& handler)
{
    constexpr int aheadOfOwner = 1;
    if (on)
        addEventListener(type, handler, false, aheadOfOwner);
    else
        removeEventListener(type, handler);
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
