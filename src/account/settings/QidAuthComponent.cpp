/*
 * Stacks the login form, the logout form and a spinner on the same area and lets the login
 * manager's events decide which of them show. The phase isn't kept here: showPhase() asks the
 * manager anew at each event.
 */
#include "account/settings/QidAuthComponent.h"

#include "account/QidHideSpinner.h"
#include "account/login/QidAuthManager.h"
#include "account/login/QidAuthManagerEvent.h"
#include "account/settings/QidLoginConponent.h"
#include "account/settings/QidLogoutComponent.h"

namespace aulivo {

void QidAuthComponent::initialize()
{
    using News = QidAuthManagerEvent;
    QZContainer::initialize();
    containment = Containment::Uncontained;
    _login = make<QidLoginConponent>();
    _logout = make<QidLogoutComponent>();
    _spinner = make<QidHideSpinner>();
    addChild(_login);
    addChild(_logout);
    // Added last, so that it lies above the two forms.
    addChild(_spinner);
    QidAuthManager::getInstance()->follow(
        {News::WILL_LOGIN, News::FAILED_LOGIN, News::REJECT_AUTH, News::DID_LOGIN, News::DID_LOGOUT}, this,
        &QidAuthComponent::showPhase);
}

void QidAuthComponent::showPhase()
{
    const auto manager = QidAuthManager::getInstance();
    // Exactly one of the two forms is visible. The spinner is decided separately and covers
    // whichever form that is.
    _login->setVisible(!manager->isLogined());
    _logout->setVisible(manager->isLogined());
    _spinner->setVisible(manager->runningAuthProcess());
}

void QidAuthComponent::layout()
{
    QZContainer::layout();
    // A layout may come before initialize() has made the parts; the spinner is made last, so once
    // it exists the others do, too.
    if (!_spinner)
        return;
    _login->setSize(width(), height());
    _logout->setSize(width(), height());
    _spinner->setSize(width(), height());
}

void QidAuthComponent::destroy()
{
    _login->destroy();
    _logout->destroy();
    _spinner->destroy();
    QZContainer::destroy();
}

}  // namespace aulivo
