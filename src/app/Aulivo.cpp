/*
 * Runs the client from its start to its end and leads from session to session. initialize()
 * prepares the device, builds the layers and starts the boot; an invocation that comes before the
 * boot is done is kept in the model, and onBooted() starts from there. Later ones go from
 * invokeProcess() through startApplication() to initApplication(), which has the running sessions
 * disconnected before it clears the screens. When a room is left, leaveRoom() clears the screens
 * and shows what goOnAfterRoom() chooses.
 */
#include "app/Aulivo.h"

#include <QCoreApplication>

#include "app/Absence.h"
#include "app/AulivoUtil.h"
#include "app/Invocation.h"
#include "app/InvokeDataManager.h"
#include "app/InvokeType.h"
#include "app/MainModelLocator.h"
#include "app/SeminarNotificationNames.h"
#include "app/Toolkit.h"
#include "app/WebBrowserFactory.h"
#include "app/localData/LocalDataAccessor.h"
#include "app/localData/LocalDataManager.h"
#include "core/DeviceTypeUtils.h"
#include "data/settings/LiveDefine.h"
#include "data/settings/OndemandDefine.h"
#include "data/wire.h"
#include "runtime/input/KeyEvent.h"
#include "runtime/platform/Browser.h"
#include "runtime/platform/ProcessEvents.h"
#include "runtime/tween/Tween.h"
#include "ui/QZAlert.h"
#include "ui/QZMobileApplication.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {
namespace {

using Names = SeminarNotificationNames;

constexpr int inBackground = static_cast<int>(ProcessingCauseType::DEACTIVE_APP_SCREEN);

// Weak, so that the static doesn't keep the screen alive; rootScreen() gives null once the screen
// is gone.
std::weak_ptr<Aulivo>& root()
{
    static std::weak_ptr<Aulivo> screen;
    return screen;
}

std::shared_ptr<MainModelLocator> model()
{
    return MainModelLocator::getInstance();
}

/// Some devices draw their status bar over the client.
void keepClearOfStatusBar()
{
    // iOS 7 gets the margin on phones and tablets alike, iOS 8 and later only on tablets. Other
    // systems report 0 and return here.
    const int iOS = AulivoUtil::getIOSMajorVersion();
    if (iOS != 7 && !(iOS >= 8 && DeviceTypeUtils::isTablet()))
        return;
    const double scale = QZMobileUtil::getOptimizeScale();
    const auto application = QZMobileApplication::getInstance();
    application->setTopMargin(scale == QZMobileUtil::SCALE_175 || scale == QZMobileUtil::SCALE_200 ? 40 : 20);
    application->setTopMarginColors({0x666666});
}

/// All views go by these, the root among them.
void prepareForViews(const std::shared_ptr<Stage>& stage)
{
    QZContainer::isMobile = true;
    // Has to come before keepClearOfStatusBar(), which asks whether this is a tablet.
    AulivoUtil::setDeviceType();
    QZMobileApplication::getInstance()->setStage(stage);
    keepClearOfStatusBar();
}

// "page?id=1" becomes "page?id=1&mode=mobile", and "page" becomes "page?mode=mobile".
QString mobilePage(const QString& address)
{
    return address + (address.contains(u'?') ? u'&' : u'?') + u"mode=mobile"_s;
}

}  // namespace

std::shared_ptr<Aulivo> Aulivo::rootScreen()
{
    return root().lock();
}

Aulivo::Aulivo(const std::shared_ptr<Stage>& stage, std::shared_ptr<ShellServices> services)
    : _stage(stage), _services(std::move(services))
{
}

void Aulivo::initialize()
{
    root() = share(this);
    const auto stage = _stage.lock();
    prepareForViews(stage);
    QZScreen::initialize();
    stage->addChild(share(this));
    stage->addEventListener(KeyEvent::down, {this, &Aulivo::onKeyDown});

    model()->applicationName = QCoreApplication::applicationName();
    model()->applicationVersion = QCoreApplication::applicationVersion();
    followProcess();
    _layers = toolkit::createLayers(*this);
    _keyboardRoom = make<KeyboardRoom>(_layers);

    _bootStrap = make<BootStrap>();
    _bootStrap->addEventListener(BootStrap::COMPLETE, {this, &Aulivo::onBooted});
    _bootStrap->addEventListener(BootStrap::FAILED, [] { QZAlert::show(u"Oops!"_s, u"boot failed."_s, u"OK..."_s); });
    _bootStrap->run();

    _processing = make<ProcessingOverlay>(_services->processingScreen());
    LocalDataManager::setLocalDataAccessorClass([] { return std::make_unique<LocalDataAccessor>(); });
    LocalDataManager::getInstance()->init();
    _services->startAccount();
}

void Aulivo::layout()
{
    setPosition(0, 0);
    if (!_layers)
        return;
    _layers->setPosition(0, QZMobileApplication::getInstance()->topMargin());
    _layers->setSize(width(), height());
}

// The process

void Aulivo::followProcess()
{
    const auto process = ProcessEvents::getInstance();
    process->addEventListener(ProcessEvents::invoke, {this, [this](const Event& event) {
                                                          post(Names::nApplicationInvoke);
                                                          invokeProcess(wire::texts(event.value()));
                                                      }});
    process->addEventListener(ProcessEvents::exiting,
                              {this, [this] {
                                   // After a deactivate the flag is false and the notice has
                                   // already gone out, so it isn't sent twice. The local data is
                                   // closed last, so that what rooms store on the notice still
                                   // gets in.
                                   if (model()->applicationActivation)
                                       post(Names::nApplicationDeactivate);  // rooms store where they are
                                   LocalDataManager::getInstance()->close();
                               }});
    const auto absence = Absence::getInstance();
    absence->keepAwake();
    absence->addEventListener(Absence::activate, {this, [this] {
                                                      _processing->hide(inBackground);
                                                      model()->applicationActivation = true;
                                                      post(Names::nApplicationActivate);
                                                  }});
    absence->addEventListener(Absence::deactivate, {this, [this] {
                                                        model()->applicationActivation = false;
                                                        post(Names::nApplicationDeactivate);
                                                        _processing->show(inBackground);
                                                    }});
}

void Aulivo::onKeyDown(KeyEvent& event)
{
    if (event.code() != KeyEvent::Back)
        return;
    event.preventDefault();
    // A screen that comes because of the key would hear of it, too
    NotificationCenter::getDefaultCenter()->postNotificationByNameObjectUserInfo(
        Names::nApplicationBackButtonClick, share(this), QZMobileApplication::getInstance()->currentScreen());
}

void Aulivo::post(const InternedName& name)
{
    NotificationCenter::getDefaultCenter()->postNotificationByNameObject(name, share(this));
}

// From session to session

void Aulivo::onBooted()
{
    toolkit::speak(model()->locale);
    const auto center = NotificationCenter::getDefaultCenter();
    center->addObserver({this, &Aulivo::leaveRoom}, Names::nExitFromLiveRoom);
    center->addObserver({this,
                         [this](const Notification& notification) {
                             _useIndividualInductionUrl = true;
                             leaveRoom(notification);
                             Stage::windowOpened(QZMobileApplication::getInstance()->currentScreen());
                         }},
                        Names::nExitFromLiveRoomAfterSeminarEnds);
    // An invocation that came during the boot has left its type and autorun in the model. An empty
    // type leads to the main screen.
    startApplication(model()->autoRun, {});
    model()->runCompleted = true;
}

void Aulivo::invokeProcess(const QStringList& arguments, bool skipDetail, const Value& overrideSessionData)
{
    if (!InvokeDataManager::isValidKey(arguments.value(0))) {
        post(Names::nApplicationResume);
        return;
    }
    post(Names::nApplicationWillStart);
    const Invocation invocation = Invocation::parse(arguments.front());
    model()->invokeType = invocation.type;
    model()->amfURL = invocation.amfUrl;
    if (!invocation.type.isEmpty()) {
        _services->resetLayout();
        model()->sessionKey = invocation.sessionKey;
    }
    if (invocation.type == InvokeType::ONDEMAND || invocation.type == InvokeType::WHITEBOARD) {
        model()->autoRun = invocation.autorun;
        // Either the caller or the invocation can ask to skip the details. The model keeps autoRun
        // as well, for a start that onBooted() makes later without the arguments of this call.
        skipDetail = skipDetail || invocation.autorun;
    }
    // During the boot it is enough to fill the model, since onBooted() starts from it. Starting
    // here as well would do it twice.
    if (model()->runCompleted)
        startApplication(skipDetail, overrideSessionData);
}

void Aulivo::startApplication(bool skipDetail, const Value& overrideSessionData)
{
    initApplication([this, skipDetail, overrideSessionData] {
        // Read when the sessions have ended, not when the start was asked for. The other two are
        // captured by value, because the caller may have returned by then.
        const QString& type = model()->invokeType;
        QZMobileApplication::getInstance()->pushView(
            type.isEmpty() ? mainScreen() : _services->firstScreen(type, skipDetail, overrideSessionData));
    });
}

void Aulivo::initApplication(const std::function<void()>& continuation)
{
    // Each start gets its own number. If start 2 comes while start 1 still waits for its
    // disconnects, start 1 finds 1 != 2 in goOn and drops out, so that only the latest shows a
    // screen.
    const int start = ++_startCount;
    Tween::stopAll();
    // Both disconnects must answer: the first call takes the count from 2 to 1 and returns, the
    // second reaches 0 and goes on. The count is shared, as each receiver gets its own copy of the
    // lambda.
    const auto goOn = [this, start, continuation, left = std::make_shared<int>(2)] {
        // A newer start has its own way on
        if (--*left > 0 || start != _startCount)
            return;
        clearScreens();
        WebBrowserFactory::forceHide();
        continuation();
    };
    _services->disconnectLive({this, goOn});
    _services->disconnectOndemand({this, goOn});
    _services->resetDevices();
    // The flag has to last through the exit questionnaire, after which goOnAfterRoom() looks at it
    // again; a new start clears it.
    _useIndividualInductionUrl = false;
}

void Aulivo::clearScreens() const
{
    const auto application = QZMobileApplication::getInstance();
    application->hidePopoverView();
    application->presentModalView(nullptr, false);
    application->popAllView(false);
}

void Aulivo::leaveRoom(const Notification& notification)
{
    // Locked before clearScreens(), which may let go of the screen's last owner. The null check
    // below matters, too: without a questionnaire, a notification whose object is no screen could
    // compare null with null and pass for a finished one.
    const auto questionnaire = _exitQuestionnaire.lock();
    const bool questionnaireIsDone = questionnaire && notification.object.toObject<QZScreen>() == questionnaire;
    InvokeDataManager::forget();
    clearScreens();
    QZMobileApplication::getInstance()->pushView(goOnAfterRoom(questionnaireIsDone));
}

// Goes in a fixed order: questionnaire, the seminar's own page, finish screen. A live seminar that
// has ended with both a questionnaire and a page of its own takes two rounds: the first returns
// the questionnaire, the second, with questionnaireIsDone, opens the page and returns the main
// screen.
std::shared_ptr<QZScreen> Aulivo::goOnAfterRoom(bool questionnaireIsDone)
{
    const bool wasLive = model()->invokeType == InvokeType::LIVE;
    const auto live = LiveDefine::getInstance();
    if (wasLive && live && !questionnaireIsDone && live->afterFormEnqueteSources().size() > 0) {
        const auto screen = _services->exitQuestionnaireScreen();
        _exitQuestionnaire = screen;
        // Without a screen the questionnaire is passed over, and the choice goes on below.
        if (screen)
            return screen;
    }
    if (_useIndividualInductionUrl && live && !live->individualInductionUrl().isEmpty()) {
        browser::open(mobilePage(live->individualInductionUrl()));
        return mainScreen();
    }
    const auto recording = OndemandDefine::getInstance();
    if (wasLive && live)
        return _services->finishScreen(live->inductionUrl());
    if (model()->invokeType == InvokeType::ONDEMAND && recording)
        return _services->finishScreen(recording->inductionUrl());
    return _services->finishScreen({});
}

}  // namespace aulivo
