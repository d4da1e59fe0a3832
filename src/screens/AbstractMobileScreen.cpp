/*
 * Binds application notifications and an alert to the time a screen spends on the stack. A push
 * registers lambdas that track the background state and call the virtual handlers. A pop
 * unregisters them and hides the alert still held, and destroy goes through the same steps again.
 */
#include "screens/AbstractMobileScreen.h"

#include "app/InvokeDataManager.h"
#include "app/SeminarNotificationNames.h"
#include "screens/observeBackKey.h"
#include "ui/QZAlert.h"
#include "ui/QZAlertEvent.h"
#include "ui/QZMobileApplication.h"

namespace aulivo {

using Names = SeminarNotificationNames;

void AbstractMobileScreen::willStackPush()
{
    addObservers();
}

void AbstractMobileScreen::addObservers()
{
    const auto observe = [this](InternedName name, const std::function<void()>& handler) {
        NotificationCenter::getDefaultCenter()->addObserver({this, [handler] { handler(); }}, name);
    };
    // Clearing first makes a repeated call harmless; otherwise one event would run a handler
    // twice.
    removeAllObservers();
    _isInBackground = false;
    observe(Names::nApplicationDeactivate, [this] {
        _isInBackground = true;
        nApplicationDeactivateHandler();
    });
    observe(Names::nApplicationActivate, [this] {
        // An activation without a deactivation before it is passed over.
        if (std::exchange(_isInBackground, false))
            nApplicationActivateHandler();
    });
    observe(Names::nApplicationInvoke, [this] { nApplicationInvokeHandler(); });
    observeBackKey(this, [this] { nApplicationBackButtonClickHandler(); });
}

void AbstractMobileScreen::removeAllObservers()
{
    NotificationCenter::getDefaultCenter()->removeObserver(this);
}

const std::shared_ptr<QZAlert>& AbstractMobileScreen::tell(const QString& title, const QString& message)
{
    // The previous alert goes first, since _alert holds one and willStackPop hides no other.
    QZMobileApplication::getInstance()->hidePopupView(_alert);
    return _alert = QZAlert::show(title, message);
}

void AbstractMobileScreen::giveUp(const QString& why, const EventHandler& leave)
{
    InvokeDataManager::forget();
    tell(why)->addEventListener(QZAlertEvent::CLOSE, leave);
}

void AbstractMobileScreen::willStackPop()
{
    removeAllObservers();
    QZMobileApplication::getInstance()->hidePopupView(std::exchange(_alert, nullptr));
}

void AbstractMobileScreen::destroy()
{
    // Named with its class, so that a derived override isn't run here; after a pop it finds _alert
    // already null.
    AbstractMobileScreen::willStackPop();
    removeAllChildren();
    QZScreen::destroy();
}

}  // namespace aulivo
