/*
 * Logs in to a content through the road it was given and decides what comes next. A login that
 * succeeds leads to the password dialog or straight on, and one that fails ends in fail(), as does
 * a version query without an answer. The login is kept in a member so that endCalls() can stop it.
 */
#include "screens/contents/GetContentsInfoScreen.h"

#include "app/MobileLanguageManager.h"
#include "app/VersionManager.h"
#include "app/processing.h"
#include "ondemand/join/LoginOndemandAction.h"
#include "runtime/http/RemotingCall.h"
#include "screens/contents/ContentsEnterPasswordContent.h"
#include "screens/replaceScreen.h"

namespace aulivo {

// The gateway

void GetContentsInfoScreen::login()
{
    _login = _road.createLogin();
    _login->addEventListener(LoginOndemandEvent::DID_COMPLETE, {this, &GetContentsInfoScreen::didLogin});
    _login->addEventListener(LoginOndemandEvent::DID_ERROR, {this, &GetContentsInfoScreen::didNotLogin});
    _login->run(gateway(), _overrideSessionData);
}

void GetContentsInfoScreen::endCalls()
{
    if (const auto login = std::exchange(_login, nullptr))
        login->forceStop();
    GetInfoScreen::endCalls();
}

// Being public is checked first, so no password is asked for a content that can't be entered
// anyway.
void GetContentsInfoScreen::didLogin()
{
    if (!_road.isPublic())
        fail(Text::ERROR_OF_NOT_PUBLIC_SEMINAR);
    else if (_road.hasPassword())
        showPasswordDialog(make<ContentsEnterPasswordContent>(_road.contentsId()));
    else
        goToNextScreen();
}

void GetContentsInfoScreen::didNotLogin(const LoginOndemandEvent& event)
{
    // Reason 3 with the detail "x" gives "3 : x"; without a detail it is just "3".
    QString reason = QString::number(event.reason());
    if (const QString detail = RemotingCall::reasonOf(event.detail()); !detail.isEmpty())
        reason += u" : "_s + detail;
    fail(MobileLanguageManager::getValue(Text::ERROR_OF_LOGIN_RESULT_INVALID_VALUE) + u'\n' + reason);
}

void GetContentsInfoScreen::didNotAnswer(const AMFGetResultEvent& /*event*/)
{
    fail(MobileLanguageManager::getValue(Text::ERROR_OF_LOGIN_RESULT_INVALID_VALUE) + u"\nGetMobileVersion"_s);
}

void GetContentsInfoScreen::fail(const QString& message)
{
    // The overlay is taken away before the message is shown.
    processing::hide(cause, this);
    giveUp(message, {this, &GetContentsInfoScreen::goToFirstScreen});
}

// The way on

void GetContentsInfoScreen::goToNextScreen()
{
    // Remembered here, so skipping the description makes no difference to the history.
    _road.remember();
    replaceScreen(_skipDetail ? _road.nextScreen() : _road.descriptionScreen());
}

void GetContentsInfoScreen::nApplicationBackButtonClickHandler()
{
    // While the version manager is confirming something for this screen, back does nothing here.
    if (!VersionManager::isConfirming(this))
        goToFirstScreen();
}

}  // namespace aulivo
