/*
 * Gives the buttons one skin and bold text of size 12, white by default and dark grey in both
 * pressed states, selected or not.
 */
#include "qstaff/QstaffLabelButton.h"

#include "qstaff/ButtonSkin.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

void QstaffLabelButton::initialize()
{
    LabelButton::initialize();
    setSkin(make<ButtonSkin>());
    setFormat(QZMobileUtil::boldText(12, 0xFFFFFF));
    for (const QString& pressed : {ControlState::down, ControlState::downSelected})
        setFormat(QZMobileUtil::boldText(12, 0x333333), pressed);
    textField()->embedFonts = QZMobileUtil::DEFAULT_EMBED_FONTS;
}

}  // namespace aulivo
