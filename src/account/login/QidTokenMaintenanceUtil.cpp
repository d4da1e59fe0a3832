/*
 * The timer and the notification of the application's activation both lead to check(), which sends
 * the request and compares the answer. The callback runs only for the exact text "false", and only
 * while the token that was asked about is still the current one.
 */
#include "account/login/QidTokenMaintenanceUtil.h"

#include "account/login/QidAuthUtil.h"
#include "account/login/QidDefine.h"
#include "app/SeminarNotificationNames.h"
#include "core/NotificationCenter.h"
#include "core/gateway/XMLRequestActionEvent.h"

namespace aulivo {

void QidTokenMaintenanceUtil::initialize()
{
    _timer = make<Timer>(QidAuthUtil::CHECK_TOKEN_DURATION_MSEC);
    _timer->addEventListener(Timer::timer, {this, &QidTokenMaintenanceUtil::check});
    NotificationCenter::getDefaultCenter()->addObserver({this, [this] { startAnew(); }},
                                                        SeminarNotificationNames::nApplicationActivate);
    startAnew();
}

void QidTokenMaintenanceUtil::startAnew()
{
    // Begins the interval afresh: an activation 90 minutes after the last check asks at once, and
    // the timer's next check follows two hours after that.
    _timer->reset();
    check();
    _timer->start();
}

void QidTokenMaintenanceUtil::check()
{
    const QString token = QidDefine::getInstance()->qidAuthToken();
    // Nobody is logged in, so there is nothing to ask about.
    if (token.isEmpty())
        return;
    const auto onAnswer = [this, token](const XMLRequestActionEvent& answer) {
        const QString result = answer.xml().child(QidAuthUtil::QID_DEFAULT_NAME_SPACE, u"result"_s).text();
        // An answer may come late, about the token of an earlier login
        if (result == u"false" && token == QidDefine::getInstance()->qidAuthToken())
            _onGone();
    };
    _request = QidXMLRequestAction::send(QidAuthUtil::checkToken(), {this, onAnswer});
}

}  // namespace aulivo
