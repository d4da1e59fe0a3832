#include "account/contents/QidContentsStarter.h"

#include "account/QidHideSpinner.h"
#include "account/contents/QidContentsManager.h"
#include "account/contents/QidContentsManagerEvent.h"
#include "account/contents/ValidAppVersionActionEvent.h"
#include "app/VersionManager.h"
#include "ui/QZAlertEvent.h"
#include "ui/QZMobileApplication.h"

namespace aulivo {

QidContentsStarter::QidContentsStarter(QZScreen& screen, std::shared_ptr<QidHideSpinner> spinner,
                                       Callback<void()> onFailure)
    : _screen(share(&screen)), _spinner(std::move(spinner)), _onFailure(std::move(onFailure))
{
}

void QidContentsStarter::initialize()
{
    const auto manager = QidContentsManager::getInstance();
    manager->addEventListener(QidContentsManagerEvent::DID_VALID_CONTENT, {this, [this] { _spinner->hide(); }});
    manager->addEventListener(QidContentsManagerEvent::DID_INVALID_CONTENT, {this, &QidContentsStarter::onRefusal});
    manager->addEventListener(ValidAppVersionActionEvent::SUCCESS, {this, &QidContentsStarter::onVersion});
}

void QidContentsStarter::start(const std::shared_ptr<QidContentsData>& content)
{
    const auto manager = QidContentsManager::getInstance();
    manager->selectedContentsData = content;
    _spinner->show();
    // A seminar's road asks for the version itself
    if (content->isSeminar())
        manager->requestValidContents();
    else
        manager->requestValidAppVersion();
}

void QidContentsStarter::stop()
{
    const auto manager = QidContentsManager::getInstance();
    manager->removeEventListenersOf(this);
    manager->stopRequests();
    VersionManager::withdraw(_screen.lock().get());
    tell({});
}

void QidContentsStarter::onVersion(const ValidAppVersionActionEvent& event)
{
    const auto& limits = event.data();
    const QString verdict = VersionManager::checkVersion(limits.warnVersion, limits.mustVersion);
    if (verdict == VersionManager::USABLE_VERSION) {
        QidContentsManager::getInstance()->requestValidContents();
        return;
    }
    VersionManager::askForUpdate(verdict, limits.androidUrl, limits.iOSUrl, _screen.lock(),
                                 {this, [this](bool goesOn) {
                                      _spinner->hide();
                                      if (goesOn)
                                          QidContentsManager::getInstance()->requestValidContents();
                                  }});
}

void QidContentsStarter::onRefusal(const QidContentsManagerEvent& event)
{
    _spinner->hide();
    tell(event.alertMessage(), _onFailure);
}

void QidContentsStarter::tell(const QString& message, const Callback<void()>& onRead)
{
    QZMobileApplication::getInstance()->hidePopupView(std::exchange(_alert, nullptr));
    if (message.isEmpty())
        return;
    _alert = QZAlert::show({}, message);
    _alert->addEventListener(QZAlertEvent::CLOSE, [onRead] { onRead(); });
}

bool QidContentsStarter::isAsking() const
{
    return VersionManager::isConfirming(_screen.lock().get());
}

}  // namespace aulivo
