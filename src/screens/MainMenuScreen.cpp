/*
 * Offers three ways on from the main menu as a row of buttons, with a settings button in the
 * corner. Each button carries a function that makes its screen when tapped, and the list button
 * changes its skin with the login. On every layout the buttons are fitted to the width before the
 * base class lines them up.
 */
#include "screens/MainMenuScreen.h"

#include "app/Aulivo.h"
#include "app/parts.h"
#include "app/processing.h"
#include "core/DeviceTypeUtils.h"
#include "runtime/kit/Spacer.h"
#include "screens/KeyEnterScreen.h"
#include "screens/replaceScreen.h"
#include "skins/Palette.h"
#include "skins/SkinBase.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

void MainMenuScreen::initialize()
{
    QZScreen::initialize();
    flow = Flow::Horizontal;
    setBackground(palette::page);

    const bool isPhone = DeviceTypeUtils::isSmartPhone();

    // Equal spacers at both ends keep the row in the middle.
    addChild(make<Spacer>(50));
    addButton(isPhone ? SkinConst::MenuCheckButtonSpSkin() : SkinConst::MenuCheckButtonSkin(),
              [] { return Aulivo::rootScreen()->services().checkerScreen(); });
    addGap();
    // The login is asked at the moment of the tap, so the target is right even if it changed since
    // the menu was built. The skin given here is replaced by dressListButton() below.
    _listButton = addButton(SkinConst::MenuHistoryButtonSkin(), [] {
        const auto root = Aulivo::rootScreen();
        return root->services().isLoggedIn() ? root->services().accountContentsScreen() : root->contentsHistoryScreen();
    });
    // This covers later changes of the login; the direct call after it dresses the button for the
    // present state.
    Aulivo::rootScreen()->services().followLogin({this, &MainMenuScreen::dressListButton});
    dressListButton();
    addGap();
    addButton(isPhone ? SkinConst::MenuKeyButtonSpSkin() : SkinConst::MenuKeyButtonSkin(),
              [] { return make<KeyEnterScreen>(); });
    addChild(make<Spacer>(50));

    _amfUrlSettingsButton = Aulivo::rootScreen()->services().settingsButton();
    // Outside the row, so layout() has to place it by hand.
    _amfUrlSettingsButton->containment = Containment::Uncontained;
    addChild(_amfUrlSettingsButton);
}

std::shared_ptr<PushButton> MainMenuScreen::addButton(const SkinClassSet& skin, const Target& target)
{
    _buttons.push_back(
        parts::addButton(*this, skin, {this, [target] { replaceScreen(target()); }}, Containment::Contained));
    return _buttons.back();
}

void MainMenuScreen::addGap()
{
    // Starts without width; fitButtons() sets the real one.
    _gaps.push_back(make<Spacer>(0, SizeUnit::Pixels));
    addChild(_gaps.back());
}

/// It leads to the account's contents or to the history.
void MainMenuScreen::dressListButton()
{
    const bool isPhone = DeviceTypeUtils::isSmartPhone();
    const auto skin = Aulivo::rootScreen()->services().isLoggedIn()
                          ? (isPhone ? SkinConst::MenuContentsButtonSpSkin() : SkinConst::MenuContentsButtonSkin())
                          : (isPhone ? SkinConst::MenuHistoryButtonSpSkin() : SkinConst::MenuHistoryButtonSkin());
    _listButton->setSkin(make<SkinBase>(skin));
}

void MainMenuScreen::willStackPush()
{
    // Whatever led back here may have left the client covered
    processing::hide(ProcessingCauseType::FORCE_HIDE_PROCESS, this);
}

void MainMenuScreen::layout()
{
    // Has to come first, because the base class places the row by the sizes set here.
    fitButtons();
    QZScreen::layout();
    if (!_amfUrlSettingsButton)
        return;
    const double margin = QZMobileUtil::optimizeSize(10);
    _amfUrlSettingsButton->setPosition(width() - _amfUrlSettingsButton->width() - margin,
                                       height() - _amfUrlSettingsButton->height() - margin);
}

/// Upright tablets are hardly wider than the buttons, small ones are narrower.
void MainMenuScreen::fitButtons()
{
    // A layout during initialize() may find fewer buttons, and the list button may not exist yet.
    if (_buttons.size() != 3 || width() <= 0)
        return;
    const bool isPhone = DeviceTypeUtils::isSmartPhone();
    const auto skin = isPhone ? SkinConst::MenuKeyButtonSpSkin() : SkinConst::MenuKeyButtonSkin();
    // Measured from the skin and not from the buttons, so that repeated layouts don't shrink them
    // further and a wider screen lets them grow again.
    const QSizeF whole = skin.upClass.designSize() * QZMobileUtil::getOptimizeScale();
    const double leastGap = QZMobileUtil::optimizeSize(8);
    // Two gaps and two margins need at least 4 * 8. For a width of 600 and buttons of 200 that
    // gives 568 / 600, about 0.947, and each button becomes 189 wide.
    const double shrink = std::min(1.0, (width() - 4 * leastGap) / (3 * whole.width()));
    for (const auto& button : _buttons)
        button->setSize(std::floor(whole.width() * shrink), std::floor(whole.height() * shrink));
    // In the same example 33 are left, so each gap gets 8.25. At a width of 1000 the share would
    // be 100, but the gap stops at its upper limit and the rest goes to the ends.
    const double room = (width() - 3 * _listButton->width()) / 4;
    for (const auto& gap : _gaps)
        gap->layoutSize = std::min(room, QZMobileUtil::optimizeSize(isPhone ? 20 : 40));
}

void MainMenuScreen::destroy()
{
    _amfUrlSettingsButton->destroy();
    removeAllChildren();
    QZScreen::destroy();
}

}  // namespace aulivo
