#include "screens/GetLiveInfoScreen.h"

#include "app/Aulivo.h"
#include "app/MainModelLocator.h"
#include "app/MobileLanguageManager.h"
#include "app/VersionManager.h"
#include "app/inThisSession.h"
#include "app/processing.h"
#include "business/room/resetLiveRoom.h"
#include "core/gateway/AMFGetMobileVersionAction.h"
#include "core/gateway/AMFGetResultEvent.h"
#include "core/gateway/AMFServiceLoginAction.h"
#include "data/settings/LiveDefine.h"
#include "foundation/users/MyUserData.h"
#include "screens/LiveEnterPasswordContent.h"
#include "screens/LiveFrontFormEnqueteScreen.h"
#include "screens/LiveNameInputScreen.h"
#include "screens/leaveSeminar.h"
#include "screens/replaceScreen.h"
#include "ui/QZAlert.h"
#include "ui/QZAlertEvent.h"

namespace aulivo {
namespace {

constexpr auto cause = ProcessingCauseType::GET_LIVE_INFO;

/// A seminar can't be entered without these.
bool isUsable(const Value& settings)
{
    return settings.has("seminarId") && settings.has("centerApplicationName") && settings.has("audienceMaxLength") &&
           settings["relayServers"].size() > 0 && !settings.has("error");
}

}  // namespace

void GetLiveInfoScreen::initialize()
{
    AbstractMobileScreen::initialize();
    setBackgroundColors({0xEDEDED});
    setBackgroundVisible(true);
}

void GetLiveInfoScreen::willStackPush()
{
    AbstractMobileScreen::willStackPush();
    processing::show(cause, this);
    resetLiveRoom();
    getVersion();
}

void GetLiveInfoScreen::willStackPop()
{
    AbstractMobileScreen::willStackPop();
    endCall();
    processing::hide(cause, this);  // now: the next screen may show it again
}

void GetLiveInfoScreen::didStackPop()
{
    if (const auto dialog = std::exchange(_passwordDialog, nullptr))
        QZMobileApplication::getInstance()->hideModalView(dialog, false);
    AbstractMobileScreen::didStackPop();
}

void GetLiveInfoScreen::destroy()
{
    endCall();
    _exitConfirm.withdraw();
    AbstractMobileScreen::destroy();
}

// The gateway

QString GetLiveInfoScreen::gateway()
{
    const auto model = MainModelLocator::getInstance();
    return model->amfURL + u"?session_key="_s + model->sessionKey;
}

void GetLiveInfoScreen::endCall()
{
    if (const auto call = std::exchange(_call, nullptr)) {
        call->removeEventListenersOf(this);
        call->forceStop();
    }
}

void GetLiveInfoScreen::getVersion()
{
    endCall();
    const auto call = make<AMFGetMobileVersionAction>();
    _call = call;
    call->addEventListener(AMFGetResultEvent::SUCCESS, {this, &GetLiveInfoScreen::didGetVersion});
    call->addEventListener({AMFGetResultEvent::ERROR, AMFGetResultEvent::TIMEOUT}, {this, &GetLiveInfoScreen::didFail});
    call->doAMF(gateway(), MainModelLocator::getInstance()->applicationName);
}

void GetLiveInfoScreen::didGetVersion(AMFGetResultEvent& event)
{
    const Value version = event.data();
    endCall();
    const QString verdict = VersionManager::checkVersion(version["warn"].toText(), version["must"].toText());
    if (verdict == VersionManager::USABLE_VERSION)
        login();
    else
        askForUpdate(version, verdict == VersionManager::CAN_NOT_USE_VERSION);
}

void GetLiveInfoScreen::askForUpdate(const Value& version, bool mustUpdate)
{
    const EventHandler onAnswer = {this, [=, this](QZAlertEvent& event) {
                                       const bool updates = event.buttonIndex() == 0;
                                       if (!updates && !mustUpdate)
                                           return login();
                                       processing::hide(cause, this);
                                       goToFirstScreen();
                                       if (updates)
                                           VersionManager::openVersionUpBrowser(version["google"].toText(),
                                                                                version["apple"].toText());
                                   }};
    if (mustUpdate)
        VersionManager::showCanNotUseAlert(onAnswer, share(this));
    else
        VersionManager::showWarningAlert(onAnswer, share(this));
}

void GetLiveInfoScreen::login()
{
    const auto call = make<AMFServiceLoginAction>();
    _call = call;
    call->addEventListener(AMFGetResultEvent::SUCCESS, {this, &GetLiveInfoScreen::didLogin});
    call->addEventListener({AMFGetResultEvent::ERROR, AMFGetResultEvent::TIMEOUT}, {this, &GetLiveInfoScreen::didFail});
    call->doAMF(gateway());
}

void GetLiveInfoScreen::didLogin(AMFGetResultEvent& event)
{
    Value settings = event.data();
    const QString url = event.url();
    endCall();
    if (settings.isNothing())
        return fail(MobileLanguageManager::getValue(Text::ERROR_OF_LOGIN_RESULT_NO_VALUE));
    if (!isUsable(settings))
        return fail(MobileLanguageManager::getValue(Text::ERROR_OF_LOGIN_RESULT_INVALID_VALUE));
    for (const auto& [key, value] : _overrideSessionData.entries())
        settings.set(key, value);
    MyUserData::getInstance()->initData(settings);
    LiveDefine::createWithObject(settings);
    const auto define = LiveDefine::getInstance();
    define->amfURL = url;
    if (define->passwordHash().isEmpty())
        goToNextScreen();
    else
        showPasswordDialog();
    processing::hide(cause, this);
}

void GetLiveInfoScreen::didFail(AMFGetResultEvent& event)
{
    const QString reason = RemotingCall::reasonOf(event.data());
    endCall();
    const QString message = MobileLanguageManager::getValue(Text::ERROR_OF_LOGIN_RESULT_INVALID_VALUE);
    fail(reason.isEmpty() ? message : message + u"\n\n"_s + reason);
}

void GetLiveInfoScreen::fail(const QString& message)
{
    removeAllObservers();
    processing::hide(cause, this);
    QZAlert::show(message)->addEventListener(QZAlertEvent::CLOSE,
                                             inThisSession([self = share(this)] { exitFromLiveRoom(self); }));
}

// The way on

void GetLiveInfoScreen::showPasswordDialog()
{
    _passwordDialog = make<LiveEnterPasswordContent>(LiveDefine::getInstance()->passwordHash());
    _passwordDialog->addEventListener(LiveEnterPasswordContent::CANCEL, {this, &GetLiveInfoScreen::goToFirstScreen});
    _passwordDialog->addEventListener(LiveEnterPasswordContent::COMPLETE,
                                      {this, [this] {
                                           _passwordDialog->removeEventListenersOf(this);
                                           goToNextScreen();
                                       }});
    QZMobileApplication::getInstance()->presentModalView(_passwordDialog);
}

void GetLiveInfoScreen::goToNextScreen()
{
    if (const auto questionnaire = LiveFrontFormEnqueteScreen::due())
        replaceScreen(questionnaire);
    else
        replaceScreen(make<LiveNameInputScreen>());
}

void GetLiveInfoScreen::goToFirstScreen()
{
    replaceScreen(Aulivo::rootScreen()->mainScreen());
}

void GetLiveInfoScreen::nApplicationBackButtonClickHandler()
{
    QZMobileApplication::getInstance()->hidePopoverView();
    processing::hide(cause, this);  // it would cover the question
    _exitConfirm.ask(
        Text::CONFIRM_EXIT, Text::LABEL_YES, Text::LABEL_NO, [self = share(this)] { leaveSeminar(self); },
        [this] {
            if (_call)
                processing::show(cause, this);
            if (_passwordDialog)  // the question took its place
                QZMobileApplication::getInstance()->presentModalView(_passwordDialog);
        });
}

}  // namespace aulivo
