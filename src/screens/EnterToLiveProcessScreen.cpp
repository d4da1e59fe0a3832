/*
 * Joins a live seminar while showing a progress display, and opens LiveScreen once the room is
 * ready. waitForEnterToLive starts a short timer, enterToLive then runs the core, and its events
 * lead to didInitializeSeminar or, by way of the failure handlers, to fail. Leaving the foreground
 * breaks the join off and _entersOnReturn has it begun again. Whatever ends an attempt goes
 * through stopEntering, which drops the timers and the core together.
 */
#include "screens/EnterToLiveProcessScreen.h"

#include "app/BuildVersion.h"
#include "app/ErrorCodeType.h"
#include "app/InvokeDataManager.h"
#include "app/MainModelLocator.h"
#include "app/MobileLanguageManager.h"
#include "app/SeminarNotificationNames.h"
#include "app/processing.h"
#include "core/OSTypeUtils.h"
#include "data/ConnectLiveEvent.h"
#include "data/ConnectionType.h"
#include "data/LiveServerConnectionErrorReason.h"
#include "data/settings/LiveDefine.h"
#include "foundation/LiveCore.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/join/LiveLoginArgument.h"
#include "foundation/messages/RemoteEvent.h"
#include "runtime/time/Clock.h"
#include "screens/LiveScreen.h"
#include "screens/leaveSeminar.h"
#include "skins/Palette.h"
#include "ui/QZAlert.h"
#include "ui/QZAlertEvent.h"
#include "ui/QZMobileApplication.h"

namespace aulivo {
namespace {

using Names = SeminarNotificationNames;
using Failed = ConnectLiveErrorEvent;
using Told = LiveCoreEvent;

constexpr auto cause = ProcessingCauseType::CONNECT_LIVE;

using Codes = QHash<QString, QString>;

/// For connections that can't be made.
const Codes& codesOfFailures()
{
    // The keys serve twice: followCore subscribes to exactly these events, and didNotConnect looks
    // up their codes. A new entry is thereby listened for as well.
    static const Codes codes = {
        {Failed::DID_PROTOCOL_ERROR_ON_CENTER_SERVER, ErrorCodeType::PCHECK_ERROR_CENTER_CODE},
        {Failed::DID_PROTOCOL_ERROR_ON_WHITEBOARD_SERVER, ErrorCodeType::PCHECK_ERROR_WHITEBOARD_CODE},
        {Failed::DID_PROTOCOL_ERROR_ON_RELAY_SERVER, ErrorCodeType::PCHECK_ERROR_RELAY_CODE},
        {Failed::DID_CONNECT_ERROR_ON_CENTER_SERVER, ErrorCodeType::NETWORK_ERROR_CENTER_CODE},
        {Failed::DID_CONNECT_ERROR_ON_STREAMING_SERVER, ErrorCodeType::CONNECT_ERROR_STREAMING_CODE},
        {Failed::DID_CONNECT_ERROR_ON_WHITEBOARD_SERVER, ErrorCodeType::CONNECT_ERROR_WHITEBOARD_CODE},
        {Failed::DID_CONNECT_ERROR_ON_RELAY_SERVER, ErrorCodeType::CONNECT_ERROR_RELAY_CODE},
    };
    return codes;
}

/// For connections that are lost before the room is ready.
const Codes& codesOfLosses()
{
    // Used like the table above, by didLoseServer. A lost server shares its code with one that
    // couldn't be reached, so the code shown doesn't tell the two apart.
    static const Codes codes = {
        {Told::DID_ILLEGAL_DISCONNECT_FROM_CENTER_SERVER, ErrorCodeType::NETWORK_ERROR_CENTER_CODE},
        {Told::DID_ILLEGAL_DISCONNECT_FROM_RELAY_SERVER, ErrorCodeType::CONNECT_ERROR_RELAY_CODE},
        {Told::DID_ILLEGAL_DISCONNECT_FROM_STRAMING_SERVER, ErrorCodeType::CONNECT_ERROR_STREAMING_CODE},
    };
    return codes;
}

}  // namespace

void EnterToLiveProcessScreen::initialize()
{
    QZScreen::initialize();
    setBackground(palette::page);
    // The first timer begins the join; the second ends one that has made no progress for its whole
    // delay.
    _waitForEnterTimer->addEventListener(Timer::timer, {this, &EnterToLiveProcessScreen::enterToLive});
    _patience->addEventListener(Timer::timer, {this, [this] { failWithCode(ErrorCodeType::NETWORK_ERROR_CODE); }});
}

// On the stack of screens

void EnterToLiveProcessScreen::startObserving()
{
    // Removing first keeps each handler registered once, as both willStackPush and stackResume
    // come here.
    stopObserving();
    const auto observe = [this](InternedName name, void (EnterToLiveProcessScreen::*handler)()) {
        NotificationCenter::getDefaultCenter()->addObserver({this, [this, handler] { (this->*handler)(); }}, name);
    };
    observe(Names::nApplicationWillStart, &EnterToLiveProcessScreen::stackPause);
    observe(Names::nApplicationDeactivate, &EnterToLiveProcessScreen::toBackground);
    observe(Names::nApplicationActivate, &EnterToLiveProcessScreen::toForeground);
    observe(Names::nApplicationBackButtonClick, &EnterToLiveProcessScreen::askToExit);
}

void EnterToLiveProcessScreen::stopObserving()
{
    NotificationCenter::getDefaultCenter()->removeObserver(this);
}

void EnterToLiveProcessScreen::willStackPush()
{
    // A fresh push is no return from the background, so a failure is reported at once instead of
    // being retried.
    _returnedAtMs.reset();
    startObserving();
    waitForEnterToLive();
}

/// The room covers it.
void EnterToLiveProcessScreen::stackPause()
{
    stopObserving();
    stopEntering();
}

/// The room went when the application did.
void EnterToLiveProcessScreen::stackResume()
{
    startObserving();
    // Nothing is joined yet: toForeground does that when it finds this mark.
    _entersOnReturn = true;
}

void EnterToLiveProcessScreen::willStackPop()
{
    // Takes away what is on display and the observers; the timers and the core are stopped in
    // destroy.
    processing::hide(cause, this);
    stopObserving();
    _exitConfirm.withdraw();
}

void EnterToLiveProcessScreen::destroy()
{
    stopEntering();
    QZMobileApplication::getInstance()->hidePopupView(std::exchange(_alert, nullptr));
    QZScreen::destroy();
}

void EnterToLiveProcessScreen::toBackground()
{
    // Asked before stopEntering, which clears what a running join consists of. The |= keeps a mark
    // that stackResume or an earlier deactivation has set.
    _entersOnReturn |= isEntering();
    _exitConfirm.withdraw();  // the next entry would cover it
    stopEntering();
    if (LiveRoomDataManager::getInstance()->logined())
        make<DisconnectLiveAction>()->run();
}

void EnterToLiveProcessScreen::toForeground()
{
    // Coming back changes nothing unless a join was broken off or the room was left, so an alert
    // about a failure isn't followed by a new attempt.
    if (!_entersOnReturn)
        return;
    // Opens the period in which failWithCode retries. It has to be set before the join starts.
    _returnedAtMs = clock::now();
    waitForEnterToLive();
}

void EnterToLiveProcessScreen::askToExit()
{
    QZMobileApplication::getInstance()->hidePopoverView();
    processing::hide(cause, this);  // it would cover the question
    // The join goes on behind the question. Yes stops it before leaving; No brings the progress
    // display back, but not if the join has ended in the meantime.
    _exitConfirm.ask(
        "CONFIRM_EXIT"_text, "LABEL_YES"_text, "LABEL_NO"_text,
        [this] {
            stopEntering();
            leaveSeminar(share(this));
        },
        [this] {
            if (isEntering())
                processing::show(cause, this);
        });
}

// The join

void EnterToLiveProcessScreen::waitForEnterToLive()
{
    // The mark is used up here, so one return starts one join.
    _entersOnReturn = false;
    processing::show(cause, this);
    // Set anew each time, as failWithCode may have left its longer pause in the timer.
    _waitForEnterTimer->setDelay(usualPauseMs);
    _waitForEnterTimer->restart();
}

void EnterToLiveProcessScreen::enterToLive()
{
    LiveDefine::getInstance()->playerVersion = BuildVersion::getInstance()->version();
    _core = LiveCore::getInstance();
    // Listeners and the time limit are in place before run, so an event that comes during that
    // call is neither missed nor left without a limit.
    followCore();
    _patience->restart();
    _core->run(
        LiveLoginArgument::createWith(MainModelLocator::getInstance()->screenName, false,
                                      ConnectionType::MODE_MOBILE_AUDIENCE_ON_CENTER),
        LiveCoreEnvironmentalVariables{.enabledUploadStream = LiveDefine::getInstance()->optionAudienceRemarking(),
                                       .smoothSwitchingVideo = !OSTypeUtils::isAndroid()});
}

void EnterToLiveProcessScreen::followCore()
{
    _core->addEventListener(Told::DID_INITIALIZE_SEMINAR, {this, &EnterToLiveProcessScreen::didInitializeSeminar});
    _core->addEventListener(codesOfFailures().keys(), {this, &EnterToLiveProcessScreen::didNotConnect});
    _core->addEventListener(codesOfLosses().keys(), {this, &EnterToLiveProcessScreen::didLoseServer});
    _core->addEventListener(
        {RemoteEvent::END_SEMINAR, RemoteEvent::COERCION_EXIT, RemoteEvent::REJECTED_BY_MULTI_LOGIN},
        {this, &EnterToLiveProcessScreen::didEndByServer});
    using Progress = ConnectLiveEvent;
    // Every step forward restarts the limit, so it measures the silence between two steps and not
    // the whole join. A slow join that keeps moving isn't cut off, however long it takes
    // altogether.
    _core->addEventListener(
        {Progress::DID_PROTOCOL_COMPLETE_ON_CENTER_SERVER, Progress::DID_CONNECT_COMPLETE_ON_CENTER_SERVER,
         Progress::DID_PROTOCOL_COMPLETE_ON_WHITEBOARD_SERVER, Progress::DID_PROTOCOL_COMPLETE_ON_RELAY_SERVER,
         Progress::DID_CONNECT_COMPLETE_ON_RELAY_SERVER, Progress::DID_CONNECT_COMPLETE_ON_WHITEBOARD_SERVER,
         Told::DID_CONNECT_TO_SEMINAR},
        {this, [this] { _patience->restart(); }});
}

void EnterToLiveProcessScreen::stopEntering()
{
    _waitForEnterTimer->stop();
    _patience->stop();
    // _core is emptied first, so a nested call finds nothing left to stop. The listeners go before
    // cancel, or events caused by cancelling could be taken for a failure. Without a core,
    // stopping the timers is all there is to do.
    if (const auto core = std::exchange(_core, nullptr)) {
        core->removeEventListenersOf(this);
        core->cancel();
    }
}

void EnterToLiveProcessScreen::didInitializeSeminar()
{
    // The room can become ready while the application is inactive. That is handled like a
    // deactivation, and LiveScreen isn't pushed in the background.
    if (!MainModelLocator::getInstance()->applicationActivation)
        return toBackground();
    processing::hide(cause, this);
    QZMobileApplication::getInstance()->pushView(make<LiveScreen>(), true);
}

// When it fails

void EnterToLiveProcessScreen::didNotConnect(ConnectLiveErrorEvent& event)
{
    using Reason = LiveServerConnectionErrorReason;
    // A reason given by the server outranks the event's type, as it has a message of its own. A
    // bad name or a full room leads back to the name, where another try is possible; an ended
    // seminar or a licence limit leads out. Other reasons are told by the code of the event's
    // type.
    switch (event.reason()) {
    case Reason::ERROR_REJECTED_ALREADY_END_SEMINAR:
        return fail("ERROR_OF_ALREADY_END_SEMINAR"_text, After::ExitAfterSeminarEnds);
    case Reason::ERROR_REJECTED_LICENSE_LIMIT: return fail("ERROR_OF_LICENSE_LIMIT_OF_FMS"_text, After::Exit);
    case Reason::ERROR_REJECTED_INVALID_USERNAME: return fail("ERROR_OF_INVALID_USERNAME"_text, After::Name);
    case Reason::ERROR_REJECTED_FULL: return fail("ERROR_OF_CAPACITY_OVER"_text, After::Name);
    default: failWithCode(codesOfFailures().value(event.type()));
    }
}

void EnterToLiveProcessScreen::didLoseServer(const Event& event)
{
    failWithCode(codesOfLosses().value(event.type()));
}

void EnterToLiveProcessScreen::didEndByServer(const Event& event)
{
    // followCore subscribes this handler to three types, so the last branch stands for the login
    // from elsewhere.
    if (event.type() == RemoteEvent::END_SEMINAR)
        fail("ERROR_OF_ALREADY_END_SEMINAR"_text, After::ExitAfterSeminarEnds);
    else if (event.type() == RemoteEvent::COERCION_EXIT)
        fail("COERCION_EXIT_MESSAGE"_text, After::Exit);
    else
        fail("MULTI_LOGIN_ERROR"_text, After::Exit);
}

/// A machine that has slept takes a while to find its network. If the server is in trouble, many ask it again.
void EnterToLiveProcessScreen::failWithCode(const QString& code)
{
    constexpr double awakeningMs = 30'000;
    constexpr double pauseMs = 3000;
    // Example: back at 100,000 ms, a failure at 112,000 is 12,000 later and is retried after 3
    // seconds without an alert. At 130,000 the difference is no longer below 30,000 and the
    // failure is told. A retry doesn't renew _returnedAtMs, so the retries come to an end.
    if (_returnedAtMs && clock::now() - *_returnedAtMs < awakeningMs) {
        stopEntering();
        // Whatever the failed attempt has connected is closed before the next one begins.
        make<DisconnectLiveAction>()->run();
        _waitForEnterTimer->setDelay(pauseMs);
        return _waitForEnterTimer->restart();
    }
    fail(MobileLanguageManager::getValue("ERROR_OF_ENTER_TO_LIVE_SEMINAR"_text) + u'(' + code + u')', After::Name);
}

void EnterToLiveProcessScreen::fail(const QString& message, After after)
{
    // Comes first, so later events of the same attempt can't bring up a second alert.
    stopEntering();
    _alert = QZAlert::show(message);
    const auto leaving = make<DisconnectLiveAction>();
    if (after == After::Name) {
        // The way back to the name waits for the disconnection, not for the alert to be closed.
        // The listener is added before run, in case completion is reported during that call.
        leaving->addEventListener(DisconnectLiveEvent::DID_COMPLETE_DISCONNECT_SEMINAR,
                                  {this, &EnterToLiveProcessScreen::backToName});
    } else {
        const auto how = after == After::Exit ? Names::nExitFromLiveRoom : Names::nExitFromLiveRoomAfterSeminarEnds;
        // The ways out wait until the alert is closed, so the reason can be read. The notification
        // differs for a seminar that has ended.
        _alert->addEventListener(QZAlertEvent::CLOSE, {this, [this, how] { exitFromLiveRoom(share(this), how); }});
        // Forgotten only on the ways out; going back to the name keeps the data for another try.
        InvokeDataManager::forget();
    }
    leaving->run();
    processing::hide(cause, this);
}

void EnterToLiveProcessScreen::backToName()
{
    const auto application = QZMobileApplication::getInstance();
    // popView takes the top screen. The disconnection may finish after another screen has come on
    // top or this one has gone, and then nothing must be popped.
    if (application->currentScreen() == share(this))
        application->popView(true);
}

}  // namespace aulivo
