#include "screens/AbstractMobileScreen.h"

#include "app/SeminarNotificationNames.h"
#include "screens/observeBackKey.h"
#include "ui/QZAlert.h"
#include "ui/QZMobileApplication.h"

namespace aulivo {

using Names = SeminarNotificationNames;

void AbstractMobileScreen::willStackPush()
{
    addObservers();
}

void AbstractMobileScreen::addObservers()
{
    removeAllObservers();
    observe(Names::nApplicationDeactivate, &AbstractMobileScreen::nApplicationDeactivateHandler);
    observe(Names::nApplicationInvoke, &AbstractMobileScreen::nApplicationInvokeHandler);
    observeBackKey(this, [this] { nApplicationBackButtonClickHandler(); });
}

void AbstractMobileScreen::removeAllObservers()
{
    const auto center = NotificationCenter::getDefaultCenter();
    for (const InternedName name : {Names::nApplicationActivate, Names::nApplicationDeactivate,
                                    Names::nApplicationInvoke, Names::nApplicationBackButtonClick})
        center->removeObserverByNameObject(this, name);
}

void AbstractMobileScreen::observe(InternedName name, void (AbstractMobileScreen::*handler)())
{
    NotificationCenter::getDefaultCenter()->addObserver(
        {this, [this, handler](const Notification&) { (this->*handler)(); }}, name);
}

void AbstractMobileScreen::nApplicationActivateHandler()
{
    NotificationCenter::getDefaultCenter()->removeObserverByNameObject(this, Names::nApplicationActivate);
}

void AbstractMobileScreen::nApplicationDeactivateHandler()
{
    NotificationCenter::getDefaultCenter()->removeObserverByNameObject(this, Names::nApplicationActivate);
    observe(Names::nApplicationActivate, &AbstractMobileScreen::nApplicationActivateHandler);
}

const std::shared_ptr<QZAlert>& AbstractMobileScreen::tell(const QString& title, const QString& message)
{
    QZMobileApplication::getInstance()->hidePopupView(_alert);
    return _alert = QZAlert::show(title, message);
}

void AbstractMobileScreen::destroy()
{
    QZMobileApplication::getInstance()->hidePopupView(std::exchange(_alert, nullptr));
    removeAllObservers();
    removeAllChildren();
    QZScreen::destroy();
}

}  // namespace aulivo
