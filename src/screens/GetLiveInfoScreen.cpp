/*
 * Logs into a live seminar once the base has accepted the version. The login's result is checked,
 * overlaid with the session's overrides and stored in MyUserData and LiveDefine, which later steps
 * read. Depending on the password hash, the way then leads through a dialog or straight on to the
 * questionnaire or the name input. A failure shows its message and leaves the room.
 */
#include "screens/GetLiveInfoScreen.h"

#include "app/Text.h"
#include "app/processing.h"
#include "business/room/resetLiveRoom.h"
#include "core/gateway/AMFGetResultEvent.h"
#include "core/gateway/AMFServiceLoginAction.h"
#include "data/settings/LiveDefine.h"
#include "foundation/users/MyUserData.h"
#include "screens/LiveEnterPasswordContent.h"
#include "screens/LiveFrontFormEnqueteScreen.h"
#include "screens/LiveNameInputScreen.h"
#include "screens/leaveSeminar.h"
#include "screens/replaceScreen.h"

namespace aulivo {
namespace {

/// A seminar can't be entered without these.
bool isUsable(const Value& settings)
{
    // The relay list must hold at least one entry, and an "error" key refuses the result even if
    // the rest is complete. Settings with the three named keys but an empty relay list are
    // therefore unusable.
    return settings.has("seminarId") && settings.has("centerApplicationName") && settings.has("audienceMaxLength") &&
           settings["relayServers"].size() > 0 && !settings.has("error");
}

}  // namespace

void GetLiveInfoScreen::willStackPush()
{
    // The old room is cleared before the base starts the calls whose answers fill the new one.
    resetLiveRoom();
    GetInfoScreen::willStackPush();
}

void GetLiveInfoScreen::destroy()
{
    // The question's "no" answer holds a bare pointer to this screen, so it must not outlive it.
    _exitConfirm.withdraw();
    GetInfoScreen::destroy();
}

// The gateway

void GetLiveInfoScreen::endCalls()
{
    if (const auto login = std::exchange(_login, nullptr))
        login->forceStop();
    GetInfoScreen::endCalls();
}

void GetLiveInfoScreen::login()
{
    _login = make<AMFServiceLoginAction>();
    _login->addEventListener(AMFGetResultEvent::SUCCESS, {this, &GetLiveInfoScreen::didLogin});
    _login->addEventListener({AMFGetResultEvent::ERROR, AMFGetResultEvent::TIMEOUT},
                             {this, &GetLiveInfoScreen::didNotAnswer});
    _login->doAMF(gateway());
}

void GetLiveInfoScreen::didLogin(const AMFGetResultEvent& event)
{
    Value settings = event.data();
    if (settings.isNothing())
        return fail(Text::ERROR_OF_LOGIN_RESULT_NO_VALUE);
    // The check comes before the overrides are laid on, so they can't make up for something the
    // gateway left out.
    if (!isUsable(settings))
        return fail(Text::ERROR_OF_LOGIN_RESULT_INVALID_VALUE);
    // An override wins over a login value with the same key. This has to happen before the two
    // calls below, which take the merged settings.
    for (const auto& [key, value] : _overrideSessionData.entries())
        settings.set(key, value);
    MyUserData::getInstance()->initData(settings);
    LiveDefine::createWithObject(settings);
    const auto define = LiveDefine::getInstance();
    define->amfURL = event.url();
    // An empty hash means the room has no password.
    if (define->passwordHash().isEmpty())
        goToNextScreen();
    else
        showPasswordDialog(make<LiveEnterPasswordContent>(define->passwordHash()));
}

void GetLiveInfoScreen::didNotAnswer(const AMFGetResultEvent& event)
{
    const QString reason = RemotingCall::reasonOf(event.data());
    const QString message = Text::ERROR_OF_LOGIN_RESULT_INVALID_VALUE;
    // The gateway's own reason, if it gave one, follows the general message after a blank line.
    fail(reason.isEmpty() ? message : message + u"\n\n"_s + reason);
}

void GetLiveInfoScreen::fail(const QString& message)
{
    removeAllObservers();
    processing::hide(cause, this);
    giveUp(message, {this, [this] { exitFromLiveRoom(share(this)); }});
}

// The way on

void GetLiveInfoScreen::goToNextScreen()
{
    if (const auto questionnaire = LiveFrontFormEnqueteScreen::due())
        replaceScreen(questionnaire);
    else
        replaceScreen(make<LiveNameInputScreen>());
}

void GetLiveInfoScreen::nApplicationBackButtonClickHandler()
{
    QZMobileApplication::getInstance()->hidePopoverView();
    processing::hide(cause, this);  // it would cover the question
    // "Yes" keeps the screen alive through its shared pointer while leaving; "no" restores the
    // overlay or the password dialog, whichever was in use.
    _exitConfirm.ask(
        Text::CONFIRM_EXIT, Text::LABEL_YES, Text::LABEL_NO, [self = share(this)] { leaveSeminar(self); },
        [this] { goOn(); });
}

}  // namespace aulivo
