/*
 * A click creates the settings window with the last typed server address and gives it to the
 * application to show, as a modal view on smartphones and as a popup elsewhere. The window's
 * events bring the typed address back to AmfUtil, and its request to close leads to close().
 */
#include "account/settings/AmfUrlSettingsButton.h"

#include "account/settings/SettingsContent.h"
#include "account/settings/SettingsFixClickEvent.h"
#include "app/AmfUtil.h"
#include "core/DeviceTypeUtils.h"
#include "runtime/input/PointerEvent.h"
#include "skins/SkinBase.h"
#include "skins/SkinConst.h"
#include "ui/QZMobileApplication.h"

namespace aulivo {

void AmfUrlSettingsButton::initialize()
{
    PushButton::initialize();
    setSkin(make<SkinBase>(SkinConst::SettingButtonSkin()));
    addEventListener(PointerEvent::click, {this, &AmfUrlSettingsButton::open});
}

void AmfUrlSettingsButton::open()
{
    // An earlier window is taken down first, since _content can hold only one.
    close();
    _content = make<SettingsContent>(AmfUtil::lastInputAMFUrl());
    _content->addEventListener(
        {SettingsFixClickEvent::FIX, SettingsFixClickEvent::REQUEST_CLOSE},
        {this, [](const SettingsFixClickEvent& event) { AmfUtil::setLastInputAMFUrl(event.text()); }});
    _content->addEventListener(SettingsFixClickEvent::REQUEST_CLOSE, {this, &AmfUrlSettingsButton::close});
    const auto application = QZMobileApplication::getInstance();
    if (DeviceTypeUtils::isSmartPhone())
        application->presentModalView(_content, false);
    else
        application->showPopupView(_content);
}

void AmfUrlSettingsButton::close()
{
    // The member is emptied before anything is hidden, so a nested or repeated close() finds
    // nothing to do, while the local pointer keeps the window alive until destroy() is done.
    const auto content = std::exchange(_content, nullptr);
    if (!content)
        return;
    const auto application = QZMobileApplication::getInstance();
    // The same test as in open(), because a view has to be hidden the way it was shown.
    if (DeviceTypeUtils::isSmartPhone())
        application->hideModalView(content, false);
    else
        application->hidePopupView(content);
    content->destroy();
}

void AmfUrlSettingsButton::destroy()
{
    close();
    PushButton::destroy();
}

}  // namespace aulivo
