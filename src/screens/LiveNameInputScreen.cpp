/*
 * Feeds the name form of the base class from the live settings and takes an accepted name on to
 * the connecting screen. The base calls insertUserName() and then gotoNextScreen(), which goes to
 * enterLive() directly or by way of the device permissions.
 */
#include "screens/LiveNameInputScreen.h"

#include "app/MainModelLocator.h"
#include "app/processing.h"
#include "data/settings/LiveDefine.h"
#include "media/LocalMobileCameraManager.h"
#include "media/LocalMobileMicrophoneManager.h"
#include "media/MediaDevicePermissionManager.h"
#include "screens/EnterToLiveProcessScreen.h"
#include "screens/leaveSeminar.h"
#include "ui/QZMobileApplication.h"

namespace aulivo {

QString LiveNameInputScreen::title() const
{
    return LiveDefine::getInstance()->seminarTitle();
}

QString LiveNameInputScreen::caption() const
{
    return LiveDefine::getInstance()->userNameInputCaption();
}

int LiveNameInputScreen::maxLength() const
{
    return static_cast<int>(LiveDefine::getInstance()->userNameMaxLength());
}

QString LiveNameInputScreen::userName() const
{
    const auto define = LiveDefine::getInstance();
    // Without settings the name is empty, and the base form then enters nothing by itself.
    return define ? define->userName() : QString();
}

void LiveNameInputScreen::willStackPush()
{
    NameInputScreen::willStackPush();
    processing::hide(ProcessingCauseType::CONNECT_LIVE, this);
}

void LiveNameInputScreen::destroy()
{
    // The member is emptied first, so a second destroy() finds no entry to destroy again.
    if (const auto entry = std::exchange(_entry, nullptr))
        entry->destroy();
    NameInputScreen::destroy();
}

void LiveNameInputScreen::insertUserName(const QString& name)
{
    MainModelLocator::getInstance()->screenName = name;
}

void LiveNameInputScreen::gotoNextScreen()
{
    const auto define = LiveDefine::getInstance();
    if (!define->optionAudienceRemarking() || !define->enabledMobileRemarks())
        return enterLive();
    const auto permissions = MediaDevicePermissionManager::getInstance();
    // The listener goes in ahead of the request, so that even an immediate answer is heard.
    permissions->addEventListener(MediaDevicePermissionManager::complete,
                                  {this, &LiveNameInputScreen::didAskForDevices});
    permissions->requestPermission();
}

void LiveNameInputScreen::didAskForDevices()
{
    // Otherwise a later request from elsewhere would enter the seminar once more.
    MediaDevicePermissionManager::getInstance()->removeEventListenersOf(this);
    LocalMobileMicrophoneManager::prepareEnterToLive();
    LocalMobileCameraManager::prepareEnterToLive();
    enterLive();
}

void LiveNameInputScreen::enterLive()
{
    const auto application = QZMobileApplication::getInstance();
    if (application->currentScreen() != share(this))
        return;  // a second tap while the next screen slides in
    // Made on the first attempt and kept, so that a return to this screen and a new attempt push
    // the same entry screen.
    if (!_entry)
        _entry = make<EnterToLiveProcessScreen>();
    application->pushView(_entry, true);
}

void LiveNameInputScreen::exitConfirmSheetCloseHandler()
{
    leaveSeminar(share(this));
}

}  // namespace aulivo
