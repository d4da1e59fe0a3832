/*
 * Draws one row of the contract list from the record it is given: initialize() makes the
 * background and the label once, and draw() refits both to the row's current state and size.
 */
#include "account/settings/QidAccountListCellRenderer.h"

#include "account/login/QidAccountData.h"
#include "app/parts.h"
#include "skins/SkinBase.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

void QidAccountListCellRenderer::initialize()
{
    CellRenderer::initialize();
    _background = parts::addPicture(*this, SkinConst::ListBgDefaultSkin());
    _label = parts::addLabel(*this, QZMobileUtil::boldText(16));
}

void QidAccountListCellRenderer::draw()
{
    // A row without a record keeps what it showed before.
    if (!data().isRecord())
        return;
    const bool isChosen = state() == ControlState::selected;
    _background->setSkin(make<SkinBase>(isChosen ? SkinConst::ListBgSelectedSkin() : SkinConst::ListBgDefaultSkin()));
    _background->setSize(width(), height());
    _label->setFormat(QZMobileUtil::boldText(16, isChosen ? 0xFFFFFF : 0x000000));
    const double inset = QZMobileUtil::optimizeSize(10);
    // The inset is taken off on both sides: a row 270 wide with an inset of 10 leaves 250 for the
    // text.
    _label->setTextWithin(QidAccountData::create(data()).contractLabel, width() - 2 * inset);
    _label->setPosition(inset, height() / 2 - _label->textMiddle());
}

}  // namespace aulivo
