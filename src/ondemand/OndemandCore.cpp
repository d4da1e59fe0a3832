/*
 * Leads a user into a recording, through its scenes and out again. run() connects, didConnect()
 * starts loading the data, and playStart() sets the clock and the stream keeper going once asked.
 * Each stage is held in a member that is emptied when it ends, and later steps check these members
 * to see whether the user is still there. Progress is told through events, either its own or those
 * of the actions passed on. runDisconnect() undoes everything, whether the user leaves or a
 * connection is lost for good.
 */
#include "ondemand/OndemandCore.h"

#include "core/NotificationCenter.h"
#include "data/settings/OndemandDefine.h"
#include "ondemand/document/DocumentCore.h"
#include "ondemand/join/ConnectOndemandAction.h"
#include "ondemand/join/ConnectOndemandErrorEvent.h"
#include "ondemand/join/ConnectOndemandEvent.h"
#include "ondemand/join/DisconnectOndemandAction.h"
#include "ondemand/join/DisconnectOndemandEvent.h"
#include "ondemand/join/OndemandLoginArgument.h"
#include "ondemand/join/OndemandViewingLogger.h"
#include "ondemand/loading/OndemandData.h"
#include "ondemand/loading/OndemandDataLoadAction.h"
#include "ondemand/loading/OndemandLoadDataEvent.h"
#include "ondemand/loading/OndemandLoadDataProgressEvent.h"
#include "ondemand/timeline/OndemandStartPositionUtil.h"
#include "ondemand/timeline/OndemandTimelineManager.h"
#include "ondemand/timeline/SceneOrderManager.h"
#include "ondemand/video/OndemandStreamKeeper.h"

namespace aulivo {

using Told = OndemandCoreEvent;
using Servers = OndemandServerConnectionManager;
using Connection = ConnectionManagerEvent;
using Clock = OndemandTimelineManagerEvent;

void OndemandCore::initialize()
{
    EventSource::initialize();
    _pingTimer->addEventListener(Timer::timer, {this, &OndemandCore::ping});
    // The observer is added before the check below, so an initialization that has already happened
    // is caught as well as one still to come.
    NotificationCenter::getDefaultCenter()->addObserver({this, [this] { didInitialize(); }},
                                                        OndemandDefine::nDidInitialize);
    if (OndemandDefine::initialized())
        didInitialize();
}

void OndemandCore::didInitialize()
{
    report(Told::DID_INITIALIZE_ONDEMAND);
}

// Into the recording

void OndemandCore::run()
{
    using Done = ConnectOndemandEvent;
    using Failed = ConnectOndemandErrorEvent;
    // An earlier attempt is ended first, so that its events cannot mix with those of the new one.
    endConnecting();
    endLoading();
    // Watched before the connecting starts, so that events from the connections are heard during
    // the login too.
    watchConnections();
    _connecting = make<ConnectOndemandAction>();
    _connecting->addEventListener(
        {Done::DID_PROTOCOL_COMPLETE_ON_CENTER_SERVER, Done::DID_PROTOCOL_COMPLETE_ON_WHITEBOARD_SERVER,
         Done::DID_CONNECT_COMPLETE_ON_STREAMING_SERVER, Failed::DID_PROTOCOL_ERROR_ON_CENTER_SERVER,
         Failed::DID_PROTOCOL_ERROR_ON_WHITEBOARD_SERVER, Failed::DID_CONNECT_ERROR_ON_STREAMING_SERVER},
        {this, &OndemandCore::passOn});
    _connecting->addEventListener(Done::DID_COMPLETE_CONNECT_ONDEMAND, {this, &OndemandCore::didConnect});
    _connecting->run(OndemandLoginArgument::createWith(OndemandViewingLogger::getInstance()->myUserName));
}

void OndemandCore::endConnecting()
{
    _pingTimer->stop();
    // The member is emptied and the listeners removed before stop(), so nothing the action sends
    // while stopping arrives here.
    if (const auto connecting = std::exchange(_connecting, nullptr)) {
        connecting->removeEventListenersOf(this);
        connecting->stop();
    }
}

void OndemandCore::didConnect()
{
    report(Told::DID_CONNECT_TO_ONDEMAND_SERVER);
    // Listeners run inside report() and may disconnect, which empties _connecting. Otherwise it
    // stays set after success, as the sign that the user is still in.
    if (!_connecting)  // whoever heard of it has left
        return;
    OndemandData::getInstance()->init();
    _loading = make<OndemandDataLoadAction>();
    _loading->addEventListener(OndemandLoadDataProgressEvent::DID_CHANGE_PROGRESS, {this, &OndemandCore::passOn});
    _loading->addEventListener(OndemandLoadDataEvent::DID_COMPLETE, {this, &OndemandCore::didLoad});
    _loading->addEventListener(OndemandLoadDataEvent::DID_ERROR, {this, &OndemandCore::didNotLoad});
    // The pings go on after loading has finished; only endConnecting() stops them.
    _pingTimer->start();
    _loading->run();
}

void OndemandCore::ping()
{
    Servers::streaming()->ping();
    Servers::cdnStreaming()->ping();
}

void OndemandCore::didLoad()
{
    // Loading is cleared away before the report, so a listener that goes on to run() or
    // playStart() finds none underway.
    endLoading();
    report(Told::DID_COMPLETE_ONDEMAND);
}

void OndemandCore::didNotLoad(Event& event)
{
    endLoading();
    passOn(event);
}

void OndemandCore::endLoading()
{
    if (const auto loading = std::exchange(_loading, nullptr)) {
        loading->removeEventListenersOf(this);
        loading->destroy();
    }
}

// The connections that must hold

void OndemandCore::watchConnections()
{
    Servers::streaming()->addEventListener({Connection::DID_CONNECT, Connection::CLOSE, Connection::ILLEGAL_CLOSE},
                                           {this, &OndemandCore::connectionChanged});
    Servers::cdnStreaming()->addEventListener({Connection::CLOSE, Connection::ILLEGAL_CLOSE},
                                              {this, &OndemandCore::connectionChanged});
}

void OndemandCore::leaveConnections()
{
    Servers::streaming()->removeEventListenersOf(this);
    Servers::cdnStreaming()->removeEventListenersOf(this);
}

void OndemandCore::connectionChanged(ConnectionManagerEvent& event)
{
    // Taken down at the start, as runDisconnect() goes through much else before the report that
    // needs it.
    const bool isCdn = event.target() == Servers::cdnStreaming();
    if (event.type() == Connection::DID_CONNECT) {
        report(Told::DID_CONNECT_TO_STREAMING_SERVER);
    } else if (event.type() == Connection::CLOSE) {
        // An orderly close is only reported; the rest of the session stays as it is.
        report(isCdn ? Told::DID_DISCONNECT_FROM_CDN_STREAMING_SERVER : Told::DID_DISCONNECT_FROM_STREAMING_SERVER);
    } else if (!_streams || !_streams->mendLoss()) {
        // Reached by an illegal close that the stream keeper cannot mend, or that comes before
        // playStart() has made one. A mended loss is not reported. Otherwise listeners first get
        // the ordinary disconnect event from runDisconnect(), then the illegal one.
        runDisconnect();
        report(isCdn ? Told::DID_ILLEGAL_DISCONNECT_FROM_CDN_STREAMING_SERVER
                     : Told::DID_ILLEGAL_DISCONNECT_FROM_STREAMING_SERVER);
    }
}

void OndemandCore::refused(ConnectOndemandErrorEvent& refusal)
{
    // The session is taken down first, so whoever hears of the refusal finds it already ended.
    runDisconnect();
    passOn(refusal);
}

// From scene to scene

OndemandStartPositionData OndemandCore::playStart(const OndemandStartPositionData& localResumeData)
{
    // The clock is kept until runDisconnect(), so a repeated call does not add the listeners
    // twice.
    if (!_clock) {
        _clock = OndemandTimelineManager::getInstance();
        _clock->addEventListener(Clock::DID_COMPLETE_PLAY_SCENE, {this, &OndemandCore::didCompleteScene});
        _clock->addEventListener({Clock::DID_START_TIMELINE, Clock::DID_PAUSE_TIMELINE},
                                 {this, &OndemandCore::clockWasMoved});
    }
    // Made before the clock starts, so that a connection lost from then on finds a keeper that can
    // mend it. A repeated call replaces the old keeper.
    _streams = make<OndemandStreamKeeper>();
    _streams->onRefusal = {this, &OndemandCore::refused};
    const auto position = OndemandStartPositionUtil::create(localResumeData);
    _clock->start(position);
    return position;
}

void OndemandCore::didCompleteScene()
{
    // Must come before the flag is set, because it clears the flag as well as a waiting change of
    // scene.
    forgetNextScene();
    // Lets the clock's next start or pause pass as part of the scene's end. Any later one counts
    // as the user's doing and cancels the change.
    _pausesAtEnd = true;
    // After the last scene no change is scheduled; the end is only reported.
    if (SceneOrderManager::getInstance()->isLastScene())
        return report(Told::DID_FINISH_PLAY_CONTENTS);
    _nextScene = Schedule::instance().after(OndemandDefine::getInstance()->sceneReplayDuration(),
                                            Callback<void()>(this, &OndemandCore::goToNextScene));
}

void OndemandCore::goToNextScene()
{
    // The callback has fired, so its id is dropped; a later forgetNextScene() must not cancel by a
    // used id.
    _nextScene = 0;
    _clock->changeScene(SceneOrderManager::getInstance()->nextScene());
}

/// Whoever has paused the clock since, or sent it elsewhere, knows better than the end of the last scene.
void OndemandCore::clockWasMoved()
{
    // The exchange uses up the flag: the first event after a scene's end keeps the scheduled
    // change, the second drops it.
    if (!std::exchange(_pausesAtEnd, false))
        forgetNextScene();
}

void OndemandCore::forgetNextScene()
{
    _pausesAtEnd = false;
    Schedule::instance().cancel(std::exchange(_nextScene, 0));
}

// Out of it

void OndemandCore::runDisconnect()
{
    DocumentCore::getInstance()->stop();
    // Must come before _clock is emptied, since goToNextScene() uses the clock without checking
    // it.
    forgetNextScene();
    _streams.reset();
    // Listeners are removed before init(), so resetting the clock cannot call back in here. With
    // the member empty, the next playStart() fetches the clock and listens again.
    if (const auto clock = std::exchange(_clock, nullptr)) {
        clock->removeEventListenersOf(this);
        clock->init();
    }
    endConnecting();
    report(Told::DID_DISCONNECT_FROM_STREAMING_SERVER);
    // Done before the disconnecting action runs, so the closes it brings about are not reported a
    // second time.
    leaveConnections();
    if (_disconnecting)
        _disconnecting->removeEventListenersOf(this);
    endLoading();
    // The local pointer keeps the action alive through run(), even if a listener disconnects again
    // and _disconnecting is replaced.
    const auto disconnecting = make<DisconnectOndemandAction>();
    _disconnecting = disconnecting;
    disconnecting->addEventListener({DisconnectOndemandEvent::WILL_START_DISCONNECT_SEMINAR,
                                     DisconnectOndemandEvent::DID_COMPLETE_DISCONNECT_SEMINAR},
                                    {this, &OndemandCore::passOn});
    disconnecting->run();
}

void OndemandCore::passOn(Event& event)
{
    // Sends on the received event itself instead of a new one, so listeners get its type and data
    // as the action gave them.
    dispatchEvent(share(&event));
}

void OndemandCore::report(const QString& type)
{
    dispatchEvent(make<Told>(type));
}

}  // namespace aulivo
