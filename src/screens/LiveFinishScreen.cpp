/*
 * Shows a closing message with one button, which opens the seminar's page if an address was given
 * and goes back to the menu in either case.
 */
#include "screens/LiveFinishScreen.h"

#include "app/parts.h"
#include "app/processing.h"
#include "runtime/platform/Browser.h"
#include "skins/Palette.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

using QZMobileUtil::optimizeSize;

void LiveFinishScreen::initialize()
{
    AbstractMobileScreen::initialize();
    setBackground(palette::page);
    _label = parts::addLabel(*this, QZMobileUtil::boldText(20, 0x333333, TextFormat::Align::Center),
                             "EXIT_LIVE_SEMINAR_LABEL"_text);
    // The skin tells the user beforehand whether the button leads to an outside page.
    _button = parts::addButton(
        *this, _jumpURL.isEmpty() ? SkinConst::DetailReturnListButtonSkin() : SkinConst::ExternalLinkButtonSkin(),
        {this, &LiveFinishScreen::press});
    processing::hide(ProcessingCauseType::FORCE_HIDE_PROCESS, this);
}

void LiveFinishScreen::press()
{
    if (!_jumpURL.isEmpty())
        browser::open(_jumpURL);
    goToMainScreen();
}

void LiveFinishScreen::layout()
{
    AbstractMobileScreen::layout();
    if (!_button)
        return;
    _label->wrapWithin(width() - optimizeSize(40));
    // The free height is split into three equal gaps. With a height of 400, a label of 60 and a
    // button of 40, each is 100: the label stands at 100, the button at 260.
    const double gap = (height() - _label->height() - _button->height()) / 3;
    _label->setPosition((width() - _label->width()) / 2, gap);
    _button->setPosition((width() - _button->width()) / 2, 2 * gap + _label->height());
}

}  // namespace aulivo
