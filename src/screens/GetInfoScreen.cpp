/*
 * Takes a session screen through its entry steps. A push raises the busy overlay and asks the
 * gateway for the version limits; the verdict leads to the derived login() or to an update
 * question, and a password dialog may come before goToNextScreen(). Overlay and dialog take turns,
 * and goOn() brings back whichever is due. A pop ends the calls and the overlay at once, while the
 * dialog goes when the pop is done.
 */
#include "screens/GetInfoScreen.h"

#include "app/MainModelLocator.h"
#include "app/VersionManager.h"
#include "app/processing.h"
#include "core/gateway/AMFGetMobileVersionAction.h"
#include "core/gateway/AMFGetResultEvent.h"
#include "data/wire.h"
#include "screens/EnterPasswordContent.h"
#include "skins/Palette.h"
#include "ui/QZMobileApplication.h"

namespace aulivo {

void GetInfoScreen::initialize()
{
    AbstractMobileScreen::initialize();
    setBackground(palette::page);
}

void GetInfoScreen::willStackPush()
{
    AbstractMobileScreen::willStackPush();
    processing::show(cause, this);
    getVersion();
}

void GetInfoScreen::willStackPop()
{
    AbstractMobileScreen::willStackPop();
    // The call is virtual, so a derived screen's login ends here too.
    endCalls();
    processing::hide(cause, this);  // now: the next screen may show it again
}

void GetInfoScreen::didStackPop()
{
    // Emptying the field first keeps goOn() from presenting a dialog that is being destroyed.
    if (const auto dialog = std::exchange(_passwordDialog, nullptr)) {
        QZMobileApplication::getInstance()->hideModalView(dialog, false);
        dialog->destroy();
    }
    AbstractMobileScreen::didStackPop();
}

void GetInfoScreen::destroy()
{
    endCalls();
    VersionManager::withdraw(this);
    AbstractMobileScreen::destroy();
}

// The gateway

QString GetInfoScreen::gateway()
{
    const auto model = MainModelLocator::getInstance();
    return model->amfURL + u"?session_key="_s + model->sessionKey;
}

void GetInfoScreen::endCalls()
{
    if (const auto call = std::exchange(_versionCall, nullptr))
        call->forceStop();
}

void GetInfoScreen::getVersion()
{
    // GetLiveInfoScreen comes through here again on each resume, so an earlier call must end
    // before its pointer is overwritten.
    endCalls();
    _versionCall = make<AMFGetMobileVersionAction>();
    _versionCall->addEventListener(AMFGetResultEvent::SUCCESS, {this, &GetInfoScreen::didGetVersion});
    _versionCall->addEventListener({AMFGetResultEvent::ERROR, AMFGetResultEvent::TIMEOUT},
                                   {this, &GetInfoScreen::didNotAnswer});
    _versionCall->doAMF(gateway(), MainModelLocator::getInstance()->applicationName);
}

void GetInfoScreen::didGetVersion(const AMFGetResultEvent& event)
{
    const Value version = event.data();
    const QString verdict = VersionManager::checkVersion(version["warn"].toText(), version["must"].toText());
    // The overlay stays up on this path, since the login is still to come.
    if (verdict == VersionManager::USABLE_VERSION)
        return login();
    VersionManager::askForUpdate(verdict, wire::text(version["google"]), wire::text(version["apple"]), share(this),
                                 {this, &GetInfoScreen::didAskForUpdate});
}

void GetInfoScreen::didAskForUpdate(bool goesOn)
{
    if (goesOn)
        return login();
    processing::hide(cause, this);
    goToFirstScreen();
}

// The password

void GetInfoScreen::showPasswordDialog(const std::shared_ptr<EnterPasswordContent>& dialog)
{
    processing::hide(cause, this);
    _passwordDialog = dialog;
    dialog->addEventListener(EnterPasswordContent::CANCEL, {this, &GetInfoScreen::goToFirstScreen});
    dialog->addEventListener(EnterPasswordContent::COMPLETE, {this, &GetInfoScreen::didEnterPassword});
    // With _passwordDialog now set, goOn() presents the dialog instead of the overlay.
    goOn();
}

void GetInfoScreen::didEnterPassword()
{
    // Without its listeners the dialog can't report COMPLETE or CANCEL again while the next screen
    // takes over; didStackPop() removes it.
    _passwordDialog->removeEventListenersOf(this);
    goToNextScreen();
}

void GetInfoScreen::goOn()
{
    if (_passwordDialog)
        QZMobileApplication::getInstance()->presentModalView(_passwordDialog);
    else
        processing::show(cause, this);
}

}  // namespace aulivo
