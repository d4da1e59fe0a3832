/*
 * Turns taps into keys by the half of the room they hit, and passes them to the manager, which
 * knows the right row. When the manager reports a complete row, the panel is made, fitted to the
 * room's width and centred. Its close event destroys it again, so the next right row starts with a
 * new panel.
 */
#include "qstaff/QstaffComponent.h"

#include "core/DeviceTypeUtils.h"
#include "qstaff/QstaffManager.h"
#include "qstaff/QstaffPanel.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/kit/ScrollPane.h"
#include "runtime/value/Numbers.h"

namespace aulivo {

void QstaffComponent::initialize()
{
    QZContainer::initialize();
    containment = Containment::Uncontained;
    _manager = createManager();
    _manager->setUnlockKeys(AUTH_KEYS);
    _manager->addEventListener(QstaffDialogManagerEvent::DID_AUTH, {this, &QstaffComponent::show});
}

void QstaffComponent::destroy()
{
    // The panel goes first, since its own destroy() still calls deactivate() on its manager.
    hide();
    _manager->destroy();
    removeAllChildren();
    QZContainer::destroy();
}

void QstaffComponent::addAuthKey()
{
    // The exact middle counts as right: in a room 400 wide, x = 199 gives 37 and x = 200 gives 39.
    _manager->authUnlockKey(pointerPosition().x() < width() / 2 ? LEFT : RIGHT);
}

/// A panel that was dragged away stays there until the device is turned.
void QstaffComponent::setSize(double width, double height)
{
    // Compared before the base call, which overwrites the old size.
    const bool isOther = width != this->width() || height != this->height();
    QZContainer::setSize(width, height);
    if (!isOther || !_panel)
        return;
    _panel->wrapWithin(width);
    centerPanel();
}

void QstaffComponent::show()
{
    // A right row while the panel is open only centres it again.
    if (!_panel)
        addPanel();
    centerPanel();
}

void QstaffComponent::addPanel()
{
    _panel = createPanel();
    // Fitted before CHANGE has a listener, so the first centring is left to show().
    _panel->wrapWithin(width());
    _panel->addEventListener(QstaffPanel::CLOSE, {this, &QstaffComponent::hide});
    if (DeviceTypeUtils::isSmartPhone()) {
        _scrollPane = make<ScrollPane>();
        _scrollPane->containment = Containment::Uncontained;
        _scrollPane->setContent(_panel);
        addChild(_scrollPane);
        _panel->addEventListener(QstaffPanel::CHANGE, {this, &QstaffComponent::centerPanel});
    } else {
        addChild(_panel);
        _panel->addEventListener(PointerEvent::press, {this, [this] { _panel->startDrag(); }});
        _panel->addEventListener(PointerEvent::release, {this, [this] { _panel->stopDrag(); }});
    }
}

void QstaffComponent::centerPanel()
{
    if (_scrollPane)
        _scrollPane->setSize(_panel->width(), std::min(_panel->height(), height()));
    Component& shown = _scrollPane ? static_cast<Component&>(*_scrollPane) : *_panel;
    const double middle = numbers::round((height() - shown.height()) / 2);
    // A panel 700 high in a room 600 high would start at -50; the limit puts its top at 0.
    shown.setPosition(numbers::round((width() - shown.width()) / 2), std::max(0.0, middle));  // its "X" can be reached
}

void QstaffComponent::hide()
{
    // Emptying the field first makes a second call harmless, and the local pointer keeps the panel
    // alive until its close event has been dealt with here.
    const auto panel = std::exchange(_panel, nullptr);
    if (!panel)
        return;
    panel->removeEventListenersOf(this);
    if (const auto pane = std::exchange(_scrollPane, nullptr))
        pane->destroy();
    removeAllChildren();
    panel->destroy();
}

}  // namespace aulivo
