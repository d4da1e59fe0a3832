/*
 * Makes a row with a text at the left and a switch at the right, and passes the switch's change on
 * as its own. The constructor only keeps text and first state, because the parts are made in
 * initialize(); isSelected() and setEnabled() need that to have run.
 */
#include "components/speaking/CamMicToggleComponent.h"

#include "app/parts.h"
#include "skins/SkinBase.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

CamMicToggleComponent::CamMicToggleComponent(Text description, bool initSelected)
    : _description(description), _initSelected(initSelected)
{
}

void CamMicToggleComponent::initialize()
{
    QZContainer::initialize();
    containment = Containment::Uncontained;
    setBackgroundVisible(false);
    _label = parts::addLabel(*this, QZMobileUtil::boldText(16), _description);
    _switch = make<CheckBox>();
    _switch->containment = Containment::Uncontained;
    _switch->setSkin(make<SkinBase>(SkinConst::ToggleSwitchSkin()));
    // Set before the listener is added, so the first state is not reported as a change.
    _switch->setSelected(_initSelected);
    _switch->addEventListener(CheckBox::change, {this, [this] { dispatchEvent(change); }});
    addChild(_switch);
    setSize(_label->width() + _switch->width(), std::max(_label->height(), _switch->height()));
}

void CamMicToggleComponent::setEnabled(bool enabled)
{
    QZContainer::setEnabled(enabled);
    _switch->setEnabled(enabled);
}

void CamMicToggleComponent::layout()
{
    QZContainer::layout();
    if (!_switch)
        return;
    // Centres the text, not the label's box: in a row 40 high, a textMiddle of 12 gives y = 8.
    _label->setPosition(0, height() / 2 - _label->textMiddle());
    _switch->setPosition(width() - _switch->width(), (height() - _switch->height()) / 2);
}

}  // namespace aulivo
