/*
 * Carries one seminar from login to leave. run() starts the connect action; a notification of its
 * end marks the room as logined, starts the watch over the connections and begins the initialize
 * action, whose end announces the ready room and starts further models. _runningLoginProcess stays
 * true over both actions, and a step that ends to find it false leaves instead of going on. The
 * disconnect notifications bring the clean-up back here, whoever began the leave. Listeners may
 * leave or destroy this object during a dispatch, so state is set before an event goes out and
 * checked again afterwards.
 */
#include "foundation/LiveCore.h"

#include "clientAnalyzer/ClientAnalyzerDataPoolEvent.h"
#include "clientAnalyzer/ClientAnalyzerManager.h"
#include "clientAnalyzer/logs/ClientEventLogger.h"
#include "clientAnalyzer/logs/ErrorCollectedData.h"
#include "clientAnalyzer/quality/ClientInfoAnalyzeManager.h"
#include "core/DebugTrace.h"
#include "core/NotificationCenter.h"
#include "data/LiveClientEventNames.h"
#include "data/SeminarSDKNotificationNames.h"
#include "data/settings/LiveDefine.h"
#include "foundation/LiveConnectionObserver.h"
#include "foundation/LiveModels.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/LiveRoomUpdater.h"
#include "foundation/join/ConnectLiveAction.h"
#include "foundation/join/DisconnectLiveAction.h"
#include "foundation/join/InitializeLiveAction.h"
#include "foundation/join/InitializeLiveActionEvent.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "foundation/sessionProviders.h"
#include "foundation/users/MyUserData.h"
#include "foundation/video/HostPublishStream.h"
#include "foundation/video/RelayOrigins.h"
#include "foundation/video/RelayTrouble.h"
#include "net/LiveCommunicationStream.h"
#include "net/NetworkWatch.h"
#include "net/relay/ConnectLiveRelayServerAction.h"
#include "net/relay/LiveRelayConfiguration.h"

namespace aulivo {
namespace {

using Notices = SeminarSDKNotificationNames;
using Model = LiveModels::Model;

constexpr int CLIENT_ANALYZER_MAX_DATA_COUNT = 670;

void trace(const QString& text)
{
    DebugTrace::sendLog(u"[LiveCore] "_s + text);
}

// The action isn't kept here. What LiveCore itself must reset follows when the two disconnect
// notifications arrive that initialize() observes.
void leave()
{
    make<DisconnectLiveAction>()->run();
}

/// Failures that end the join by themselves; those of the center server are left to who has begun it.
const QHash<QString, QString>& logsOfFailures()
{
    using Failed = ConnectLiveErrorEvent;
    using Log = LiveClientEventNames;
    // Serves twice: run() listens for the keys, connectFailed() logs under the values. A type
    // listed here must stay out of the passOn list in run(), since connectFailed() passes the
    // event on itself and listeners would hear it twice.
    static const QHash<QString, QString> logs = {
        {Failed::DID_CONNECT_ERROR_ON_RELAY_SERVER, Log::ERROR_5_FAILED_CONNECT_ON_RELAY},
        {Failed::DID_CONNECT_ERROR_ON_STREAMING_SERVER, Log::ERROR_4_FAILED_CONNECT_ON_STREAMING},
        {Failed::DID_CONNECT_ERROR_ON_WHITEBOARD_SERVER, Log::ERROR_4_FAILED_CONNECT_ON_WHITEBOARD},
        {Failed::DID_PROTOCOL_ERROR_ON_RELAY_SERVER, Log::ERROR_5_FAILED_PROTOCOL_CHECK},
        {Failed::DID_PROTOCOL_ERROR_ON_WHITEBOARD_SERVER, Log::ERROR_4_FAILED_PROTOCOL_CHECK},
    };
    return logs;
}

}  // namespace

void LiveCore::initialize()
{
    provideLiveSession(share(this));
    ClientAnalyzerManager::setThresholdCollectedCount(CLIENT_ANALYZER_MAX_DATA_COUNT);
    ClientAnalyzerManager::eventDispatcher()->addEventListener(
        ClientAnalyzerDataPoolEvent::OVER_DATA_COUNT,
        {this, [](ClientAnalyzerDataPoolEvent& event) {
             ClientEventLogger::submit(LiveClientEventNames::CLIENT_ANALYZER_OVER_MAX_COUNT, event.count());
         }});
    const auto center = NotificationCenter::getDefaultCenter();
    center->addObserver({this, &LiveCore::completeConnectLive}, Notices::nDidEndConnectLiveAction);
    center->addObserver({this, &LiveCore::startDisconnectSeminar}, Notices::nWillDisconnectSeminar);
    center->addObserver({this, &LiveCore::completeDisconnectSeminar}, Notices::nDidDisconnectSeminar);
    // Fires once, 5000 ms after connectFailed() has restarted it, unless a completed disconnect
    // stops it earlier.
    _leaveAfterFailure->addEventListener(Timer::timer, {this, &LiveCore::cancelConnectSeminar});

    _network = make<NetworkWatch>();
    _room = make<LiveRoomUpdater>(*this);
    _relayOrigins = make<RelayOrigins>();
    _relayTrouble = make<RelayTrouble>(*this);
    _connections = make<LiveConnectionObserver>(*this);
    // The room may be joined already when this object is made. The watch then begins here, without
    // waiting for completeConnectLive().
    if (LiveRoomDataManager::getInstance()->logined())
        _connections->start();
}

void LiveCore::destroy()
{
    // A second call does nothing. That happens when a listener of the event sent by
    // closeFromServer() destroys the object before closeFromServer() does so itself.
    if (std::exchange(_isDestroyed, true))
        return;
    // forget() gives up the singleton's hold on this object, so without this reference it could be
    // gone before the remaining lines have run.
    const auto self = share(this);
    forget();
    _runningLoginProcess = false;
    stopListening();
    _leaveAfterFailure->stop();
    disposeConnectAction();
    disposeInitializeAction();
    _room.reset();
    _relayOrigins->destroy();
    _relayTrouble->destroy();
    _connections.reset();
    LiveCommunicationStream::disposeStream(ConnectionType::CENTER);
    LiveCommunicationStream::disposeStream(ConnectionType::WHITEBOARD);
}

// The join

void LiveCore::run(const Value& loginArgument, std::optional<LiveCoreEnvironmentalVariables> environmentVars)
{
    if (_runningLoginProcess)
        return;
    // Nothing of the last join may get into this one.
    if (_leaveAfterFailure->isRunning() || DisconnectLiveAction::isAnyServerConnected() ||
        LiveRemoteEventDispatcher::getInstance()->hasSources())
        leave();
    ConnectLiveRelayServerAction::destroyRunning();
    // Has to follow leave(): completeDisconnectSeminar() sets the flag to false, and
    // completeConnectLive() would then leave instead of entering the room.
    _runningLoginProcess = true;
    const auto me = MyUserData::getInstance();
    me->uid = loginArgument["userName"].toText();
    me->audienceRandomPlay.set(false);
    me->reservedSpeaker = false;
    _environmentVars = environmentVars.value_or(_environmentVars);

    // After cancel() the old action may still be busy with its present step. Its listeners go with
    // it, so a late DID_CANCEL_CONNECT_SEMINAR can't tear down the join that begins now.
    disposeConnectAction();
    _connectSeminarAction = make<ConnectLiveAction>();
    // These are only reported to the listeners. The join itself goes on through the
    // nDidEndConnectLiveAction notification, not through any of these events.
    _connectSeminarAction->addEventListener(
        {ConnectLiveErrorEvent::DID_CONNECT_ERROR_ON_CENTER_SERVER,
         ConnectLiveErrorEvent::DID_PROTOCOL_ERROR_ON_CENTER_SERVER, ConnectLiveEvent::DID_COMPLETE_CONNECT_SEMINAR,
         ConnectLiveEvent::DID_CONNECT_COMPLETE_ON_CENTER_SERVER,
         ConnectLiveEvent::DID_CONNECT_COMPLETE_ON_RELAY_SERVER,
         ConnectLiveEvent::DID_CONNECT_COMPLETE_ON_STREAMING_SERVER,
         ConnectLiveEvent::DID_CONNECT_COMPLETE_ON_WHITEBOARD_SERVER,
         ConnectLiveEvent::DID_PROTOCOL_COMPLETE_ON_CENTER_SERVER,
         ConnectLiveEvent::DID_PROTOCOL_COMPLETE_ON_RELAY_SERVER,
         ConnectLiveEvent::DID_PROTOCOL_COMPLETE_ON_WHITEBOARD_SERVER},
        {this, &LiveCore::passOn});
    _connectSeminarAction->addEventListener(logsOfFailures().keys(), {this, &LiveCore::connectFailed});
    _connectSeminarAction->run(loginArgument);
}

void LiveCore::cancel()
{
    // Cleared even when there is no connect action any more. If the room is just being
    // initialized, completeInitializeSeminar() finds the flag false and leaves; a connect that
    // completes in spite of the cancel is left in the same way.
    _runningLoginProcess = false;
    if (!_connectSeminarAction)
        return;
    _connectSeminarAction->addEventListener(ConnectLiveEvent::DID_CANCEL_CONNECT_SEMINAR,
                                            {this, &LiveCore::cancelConnectSeminar});
    _connectSeminarAction->cancel();
}

// Common end of a cancelled and a failed join: reached from the action's cancel event or from the
// timer that connectFailed() starts.
void LiveCore::cancelConnectSeminar()
{
    disposeConnectAction();
    leave();
}

void LiveCore::disposeConnectAction()
{
    // The field is emptied first, so a nested call finds nothing to do. Listeners are removed
    // before destroy(), so that nothing the action dispatches while it ends comes back here.
    if (const auto action = std::exchange(_connectSeminarAction, nullptr)) {
        action->removeEventListenersOf(this);
        action->destroy();
    }
}

void LiveCore::connectFailed(ConnectLiveErrorEvent& event)
{
    // A type that isn't in the table yields an empty log name, as QHash::value() returns a default
    // QString.
    ClientEventLogger::submit(logsOfFailures().value(event.type()), ClientEventLogger::getEventDescription(event));
    // First: who hears of it may leave at once, and even join again.
    _runningLoginProcess = false;
    // Started before the event is passed on, so that a listener who leaves at once gets the timer
    // stopped by completeDisconnectSeminar(). Started afterwards, it would still fire and could
    // end the next join.
    _leaveAfterFailure->restart();
    passOn(event);
}

void LiveCore::completeConnectLive(const Notification& notification)
{
    trace(u"CompleteConnectLive"_s);
    if (!_runningLoginProcess)
        return leave();
    // Must come before the isInRoom() checks below, which read this value.
    LiveRoomDataManager::getInstance()->logined.set(true);
    _connections->start();
    _connections->noticeLosses();
    // Noticing a loss may already have ended the seminar, in which case nobody is told of a
    // connection. The second check is needed because listeners of this very event may leave too.
    if (isInRoom())
        dispatchEvent(make<LiveCoreEvent>(LiveCoreEvent::DID_CONNECT_TO_SEMINAR, notification.object));
    if (!isInRoom())
        return;
    _initializeAction = make<InitializeLiveAction>();
    _initializeAction->addEventListener(InitializeLiveActionEvent::DID_END_INITIALIZE_SEMINAR_ACTION,
                                        {this, &LiveCore::completeInitializeSeminar});
    _initializeAction->run();
    disposeConnectAction();
    _connections->watchKeepAlive();
    startServices();
    _relayOrigins->didJoin();
    _relayTrouble->didJoin();
}

void LiveCore::startServices()
{
    ClientInfoAnalyzeManager::start();
    const auto define = LiveDefine::getInstance();
    const auto models = LiveModels::current();
    // The audience gets its remark model, if that option is on, and a log of its relay type; the
    // models after this branch are for everybody else.
    if (MyUserData::getInstance()->asAudience()) {
        if (define->optionAudienceRemarking())
            models->start(Model::AudienceRemarkProcessManager);
        ClientEventLogger::sendRelayServerLog(LiveRelayConfiguration::getInstance()->cdnType());
        return;
    }
    models->start(Model::LocalMediaObserver);
    if (define->optionFMLE())
        models->start(Model::FMLEControl);
    if (define->optionSharing())
        models->start(Model::Skiro3Control);
}

void LiveCore::completeInitializeSeminar()
{
    trace(u"CompleteInitializeSeminar"_s);
    disposeInitializeAction();
    // cancel() was called after the connect action had been disposed of. It could only clear the
    // flag then, so the leave happens here.
    if (!_runningLoginProcess)
        return leave();
    _connections->tellNetwork();
    // Cleared before the event, or a run() called by one of its listeners would be ignored as a
    // join under way.
    _runningLoginProcess = false;
    dispatchEvent(make<LiveCoreEvent>(LiveCoreEvent::DID_INITIALIZE_SEMINAR));
    if (!isInRoom())
        return;
    LiveModels::current()->start(Model::FileCabinet);
    if (!MyUserData::getInstance()->asHost())
        return;
    const auto stream = HostPublishStream::getInstance();
    // Publishing depends on createStream() returning true; the AudienceControl model is started
    // for the host either way.
    if (stream->createStream())
        stream->publish(publishAsH264());
    LiveModels::current()->start(Model::AudienceControl);
}

void LiveCore::disposeInitializeAction()
{
    if (const auto action = std::exchange(_initializeAction, nullptr)) {
        action->removeEventListenersOf(this);
        action->destroy();
    }
}

/// False when somebody who was told something has left meanwhile.
bool LiveCore::isInRoom() const
{
    // Both are asked because destroy() doesn't reset logined: a destroyed instance would otherwise
    // still take itself to be in the room.
    return !_isDestroyed && LiveRoomDataManager::getInstance()->logined();
}

// The leave

void LiveCore::removeFromSeminar()
{
    closeFromServer(make<LiveCoreEvent>(LiveCoreEvent::DID_REMOVE_FROM_SEMINAR));
}

/// It comes with what was told before it.
bool LiveCore::endAsTold()
{
    const auto self = share(this);
    const auto news = LiveRemoteEventDispatcher::getInstance();
    if (news->isHeld(RemoteEvent::END_SEMINAR))
        news->dispatchAllEvent();
    // True tells the caller that the object is already destroyed and that nothing more may be done
    // with it; self keeps the field readable until here.
    return _isDestroyed;
}

void LiveCore::closeFromServer(const std::shared_ptr<Event>& event)
{
    const auto self = share(this);
    if (endAsTold())
        return;
    trace(u"closeFromServer "_s + event->type());
    _runningLoginProcess = false;
    // The order matters: the leave begins while this object still observes the disconnect
    // notifications, the event goes out while its listeners are still served, and only then is
    // everything let go.
    leave();
    dispatchEvent(event);
    destroy();
}

// Also runs when the leave was begun elsewhere, so both actions may be missing; disposing of an
// empty one does nothing.
void LiveCore::startDisconnectSeminar()
{
    ClientAnalyzerManager::deleteData(typeid(ErrorCollectedData));
    ClientInfoAnalyzeManager::stop();
    _connections->stop();  // the closes to come are no news
    disposeConnectAction();
    disposeInitializeAction();
}

void LiveCore::completeDisconnectSeminar()
{
    trace(u"CompleteDisconnectSeminar"_s);
    _runningLoginProcess = false;
    _leaveAfterFailure->stop();
}

// In the room

void LiveCore::startRefreshStreams()
{
    const auto self = share(this);  // who is told may end the seminar
    const auto room = LiveRoomDataManager::getInstance();
    const auto me = MyUserData::getInstance();
    const auto define = LiveDefine::getInstance();
    if (!room->logined() || _validRefreshStreamsTimer->isRunning())
        return;
    // A host with random play disabled and no external stream source doesn't count here. Such a
    // host can ask for a refresh only while the room is publishing or when also an assistant.
    const bool showsAudience = me->asHost() && (!define->disabledRandomPlay() || me->useExternalStreamSource());
    if (!room->publishing() && !showsAudience && !me->isAssistant())
        return;
    dispatchEvent(make<LiveCoreEvent>(LiveCoreEvent::DID_REQUEST_REFRESH_STREAMS));
    // Started after the event, so a listener that calls reconnectWhiteboardServer(false) during
    // the dispatch still gets its reconnection.
    _validRefreshStreamsTimer->restart();
}

// Without force the refresh timer decides: 3 seconds after a refresh the call does nothing, after
// 6 seconds it reconnects.
void LiveCore::reconnectWhiteboardServer(bool force)
{
    if (force || !_validRefreshStreamsTimer->isRunning())
        _connections->reconnectWhiteboard();
}

void LiveCore::changeRelay(ConnectLiveRelayServerAction::Cause cause, bool isEdgeFailover)
{
    _connections->changeRelay(cause, isEdgeFailover);
}

bool LiveCore::publishing() const
{
    return !_isDestroyed && LiveRoomDataManager::getInstance()->publishing();
}

bool LiveCore::publishAsH264()
{
    return LiveDefine::getInstance()->defaultVideoCodec() == u"h264";
}

QString LiveCore::cdnOriginPath()
{
    return LiveRelayConfiguration::cdnOriginPath();
}

}  // namespace aulivo
