/*
 * Answers what the shell asks for with the program's own screens, actions and account state. The
 * constructor sets the hooks that hold for the whole process: the session models, the question for
 * device permissions and the makers of pages and browsers. After that each method stands alone,
 * and what lasts between calls lives in the singletons it reaches. The two ways to disconnect
 * return nothing and report through a callback once the event of completion comes.
 */
#include "program/Services.h"

#include "account/contents/QidListScreen.h"
#include "account/login/QidAuthManager.h"
#include "account/login/QidAuthManagerEvent.h"
#include "account/settings/AmfUrlSettingsButton.h"
#include "app/Aulivo.h"
#include "app/InvokeType.h"
#include "app/MainModelLocator.h"
#include "app/PermissionQuestion.h"
#include "app/WebBrowserFactory.h"
#include "checker/CheckerScreen.h"
#include "components/browser/LinkPage.h"
#include "components/browser/WebViewBrowser.h"
#include "components/pages/LayoutPlayModeManager.h"
#include "foundation/join/DisconnectLiveAction.h"
#include "foundation/join/DisconnectLiveEvent.h"
#include "media/LocalMobileCameraManager.h"
#include "media/LocalMobileMicrophoneManager.h"
#include "media/MediaDevicePermissionManager.h"
#include "ondemand/OndemandCore.h"
#include "ondemand/join/DisconnectOndemandEvent.h"
#include "screens/ContentsHistoryScreen.h"
#include "screens/GetLiveInfoScreen.h"
#include "screens/LiveExitFormEnqueteScreen.h"
#include "screens/LiveFinishScreen.h"
#include "screens/MainMenuScreen.h"
#include "screens/ProcessingScreen.h"
#include "screens/contents/GetContentsInfoScreen.h"

namespace aulivo {

Services::Services()
{
    SessionModels::provide();
    CaptureDevices::setQuestion(PermissionQuestion::ask);
    MediaDevicePermissionManager::getInstance();  // ahead of the first use of a device
    // This and the next line hand over functions that make the object, so no page or browser is
    // built yet.
    WebPage::setFactory(make<LinkPage>);
    WebBrowserFactory::setBrowserClass(make<WebViewBrowser>);
}

std::shared_ptr<IProcessingScreen> Services::processingScreen()
{
    return make<ProcessingScreen>();
}

std::shared_ptr<QZScreen> Services::mainScreen()
{
    return make<MainMenuScreen>();
}

std::shared_ptr<QZScreen> Services::contentsHistoryScreen()
{
    return make<ContentsHistoryScreen>();
}

std::shared_ptr<QZScreen> Services::firstScreen(const QString& invokeType, bool skipDetail,
                                                const Value& overrideSessionData)
{
    // A type that matches none of the four leads to the main screen. skipDetail counts for
    // recordings and documents alone: the live screen and the checker aren't given it.
    if (invokeType == InvokeType::LIVE)
        return make<GetLiveInfoScreen>(overrideSessionData);
    // Opened this way, the checker is given the present amfURL; checkerScreen() makes one without
    // it.
    if (invokeType == InvokeType::CHECKER)
        return make<CheckerScreen>(MainModelLocator::getInstance()->amfURL);
    if (invokeType == InvokeType::ONDEMAND)
        return make<GetContentsInfoScreen>(ContentsRoad::ofRecording(), skipDetail, overrideSessionData);
    if (invokeType == InvokeType::WHITEBOARD)
        return make<GetContentsInfoScreen>(ContentsRoad::ofDocument(), skipDetail, overrideSessionData);
    // Goes by way of the root screen and not straight to mainScreen() of this class, so the root
    // screen has its say in what comes back.
    return Aulivo::rootScreen()->mainScreen();
}

std::shared_ptr<QZScreen> Services::checkerScreen()
{
    return make<CheckerScreen>();
}

std::shared_ptr<Component> Services::settingsButton()
{
    return make<AmfUrlSettingsButton>();
}

std::shared_ptr<QZScreen> Services::exitQuestionnaireScreen()
{
    return LiveExitFormEnqueteScreen::due();
}

std::shared_ptr<QZScreen> Services::finishScreen(const QString& inductionUrl)
{
    return make<LiveFinishScreen>(inductionUrl);
}

void Services::disconnectLive(const Callback<void()>& done)
{
    const auto action = make<DisconnectLiveAction>();
    // Listens before run(), so that a completion told while run() is still going isn't missed. The
    // handler holds a copy of done, as the caller's reference may be gone by then.
    action->addEventListener(DisconnectLiveEvent::DID_COMPLETE_DISCONNECT_SEMINAR, [done] { done(); });
    action->run();
}

void Services::disconnectOndemand(const Callback<void()>& done)
{
    const auto core = OndemandCore::getInstance();
    const auto ears = make<Object>();  // end with the first outcome
    // The core is shared and lives on after this call, so a handler left there would call done
    // again at the next disconnect. It is registered with ears as its owner, and the same pointer
    // takes it away; the captured copy keeps ears alive until then.
    core->addEventListener(DisconnectOndemandEvent::DID_COMPLETE_DISCONNECT_SEMINAR,
                           {ears.get(), [done, core, ears] {
                                core->removeEventListenersOf(ears.get());
                                done();
                            }});
    core->runDisconnect();
}

void Services::resetDevices()
{
    LocalMobileCameraManager::init();
    LocalMobileMicrophoneManager::init();
    CaptureDevices::instance().forgetPermissions();
}

void Services::resetLayout()
{
    LayoutPlayModeManager::getInstance()->init();
}

void Services::startAccount()
{
    QidAuthManager::getInstance();  // its making is the start
}

bool Services::isLoggedIn() const
{
    // Asking makes the manager if nobody has yet, so a call ahead of startAccount() starts the
    // account as well.
    return QidAuthManager::getInstance()->isLogined();
}

void Services::followLogin(const EventHandler& changed)
{
    // One handler serves both events and runs on logout as well as on login: isLoggedIn() tells
    // which of the two holds.
    QidAuthManager::getInstance()->addEventListener({QidAuthManagerEvent::DID_LOGIN, QidAuthManagerEvent::DID_LOGOUT},
                                                    changed);
}

std::shared_ptr<QZScreen> Services::accountContentsScreen()
{
    return make<QidListScreen>();
}

}  // namespace aulivo
