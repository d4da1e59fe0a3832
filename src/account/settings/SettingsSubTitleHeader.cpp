/*
 * Builds a row from a background, a title and a checkbox that serves only as an icon. initialize()
 * makes the three parts, and setSelected() changes the look of the background and the icon, so it
 * may only be called once they are made. layout() stretches the background and centres the other
 * two vertically.
 */
#include "account/settings/SettingsSubTitleHeader.h"

#include "app/parts.h"
#include "runtime/kit/CheckBox.h"
#include "skins/SkinBase.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

using QZMobileUtil::optimizeSize;

void SettingsSubTitleHeader::initialize()
{
    QZContainer::initialize();
    containment = Containment::Uncontained;
    _background = parts::addPicture(*this, SkinConst::ContentHeaderUpSkin());
    _titleLabel = parts::addLabel(*this, QZMobileUtil::boldText(18), _title);
    _icon = make<CheckBox>();
    _icon->containment = Containment::Uncontained;
    _icon->setSkin(make<SkinBase>(SkinConst::ContentHeaderIconSkin()));
    _icon->setPointerEnabled(false);  // the whole row is the button
    _icon->setPointerChildrenEnabled(false);
    addChild(_icon);
    setSelected(false);
}

void SettingsSubTitleHeader::setSelected(bool selected)
{
    _selected = selected;
    _background->setSkin(
        make<SkinBase>(selected ? SkinConst::ContentHeaderSelectedSkin() : SkinConst::ContentHeaderUpSkin()));
    _icon->setSelected(selected);
}

void SettingsSubTitleHeader::layout()
{
    QZContainer::layout();
    // The icon is made last, so once it is there the background and the label are, too.
    if (!_icon)
        return;
    _background->setSize(width(), height());
    _titleLabel->setPosition(optimizeSize(2.5), height() / 2 - _titleLabel->textMiddle());
    _icon->setPosition(width() - _icon->width() - optimizeSize(1), (height() - _icon->height()) / 2);
}

}  // namespace aulivo
