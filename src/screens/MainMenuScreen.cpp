#include "screens/MainMenuScreen.h"

#include "app/Aulivo.h"
#include "app/parts.h"
#include "app/processing.h"
#include "core/DeviceTypeUtils.h"
#include "runtime/kit/Spacer.h"
#include "screens/KeyEnterScreen.h"
#include "screens/replaceScreen.h"
#include "skins/SkinBase.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

void MainMenuScreen::initialize()
{
    QZScreen::initialize();
    flow = Flow::Horizontal;
    setBackgroundColors({0xEDEDED});
    setBackgroundVisible(true);

    const bool isPhone = DeviceTypeUtils::isSmartPhone();
    const double gap = QZMobileUtil::optimizeSize(isPhone ? 20 : 40);

    addChild(make<Spacer>(50));
    addButton(isPhone ? SkinConst::MenuCheckButtonSpSkin() : SkinConst::MenuCheckButtonSkin(),
              [] { return Aulivo::rootScreen()->services().checkerScreen(); });
    addChild(make<Spacer>(gap, SizeUnit::Pixels));
    _listButton = addButton(SkinConst::MenuHistoryButtonSkin(), [] {
        const auto root = Aulivo::rootScreen();
        return root->services().isLoggedIn() ? root->services().accountContentsScreen() : root->contentsHistoryScreen();
    });
    Aulivo::rootScreen()->services().followLogin({this, &MainMenuScreen::dressListButton});
    dressListButton();
    addChild(make<Spacer>(gap, SizeUnit::Pixels));
    addButton(isPhone ? SkinConst::MenuKeyButtonSpSkin() : SkinConst::MenuKeyButtonSkin(),
              [] { return make<KeyEnterScreen>(); });
    addChild(make<Spacer>(50));

    _amfUrlSettingsButton = Aulivo::rootScreen()->services().settingsButton();
    _amfUrlSettingsButton->containment = Containment::Uncontained;
    addChild(_amfUrlSettingsButton);
}

std::shared_ptr<PushButton> MainMenuScreen::addButton(const SkinClassSet& skin, const Target& target)
{
    const auto open = [target] {
        if (const auto screen = target())
            replaceScreen(screen);
    };
    return parts::addButton(*this, skin, {this, open}, Containment::Contained);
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
    QZScreen::layout();
    if (!_amfUrlSettingsButton)
        return;
    const double margin = QZMobileUtil::optimizeSize(10);
    _amfUrlSettingsButton->setPosition(width() - _amfUrlSettingsButton->width() - margin,
                                       height() - _amfUrlSettingsButton->height() - margin);
}

void MainMenuScreen::destroy()
{
    _amfUrlSettingsButton->destroy();
    removeAllChildren();
    QZScreen::destroy();
}

}  // namespace aulivo
