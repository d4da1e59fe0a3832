#include "screens/MainMenuScreen.h"

#include "app/Aulivo.h"
#include "app/InvokeType.h"
#include "app/processing.h"
#include "core/DeviceTypeUtils.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/kit/PushButton.h"
#include "runtime/kit/Spacer.h"
#include "screens/KeyEnterScreen.h"
#include "screens/replaceScreen.h"
#include "skins/SkinBase.h"
#include "skins/SkinConst.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

void MainMenuScreen::initialize()
{
    QZScreen::initialize();
    flow = Flow::Horizontal;
    setBackgroundColors({0xEDEDED});
    setBackgroundVisible(true);

    const bool isPhone = DeviceTypeUtils::isSmartPhone();
    const SkinConst& skins = SkinConst::data();
    const double gap = QZMobileUtil::optimizeSize(isPhone ? 20 : 40);

    addChild(make<Spacer>(50));
    addButton(isPhone ? skins.MenuCheckButtonSpSkin() : skins.MenuCheckButtonSkin(),
              [] { return Aulivo::rootScreen()->services().firstScreen(InvokeType::CHECKER, false, {}); });
    addChild(make<Spacer>(gap, SizeUnit::Pixels));
    addButton(isPhone ? skins.MenuHistoryButtonSpSkin() : skins.MenuHistoryButtonSkin(),
              [] { return Aulivo::rootScreen()->contentsHistoryScreen(); });
    addChild(make<Spacer>(gap, SizeUnit::Pixels));
    addButton(isPhone ? skins.MenuKeyButtonSpSkin() : skins.MenuKeyButtonSkin(), [] { return make<KeyEnterScreen>(); });
    addChild(make<Spacer>(50));

    _amfUrlSettingsButton = Aulivo::rootScreen()->services().settingsButton();
    _amfUrlSettingsButton->containment = Containment::Uncontained;
    addChild(_amfUrlSettingsButton);
}

void MainMenuScreen::addButton(const SkinClassSet& skin, const Target& target)
{
    const auto button = make<PushButton>();
    button->setSkin(make<SkinBase>(skin));
    button->addEventListener(PointerEvent::click, {this, [target] {
                                                       if (const auto screen = target())
                                                           replaceScreen(screen);
                                                   }});
    addChild(button);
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
    removeAllChildren();
    QZScreen::destroy();
}

}  // namespace aulivo
