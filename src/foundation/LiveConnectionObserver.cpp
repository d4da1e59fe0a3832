/*
 * Watches the connections to the center, relay, streaming and whiteboard servers and decides what
 * a loss means. Events of the managers are translated through one table into events of the core.
 * Keepers made by the network look after the center, the whiteboard and, for the audience, the
 * relay. An unexpected close ends in lost(), which leaves the connection to be mended or closes
 * the seminar. initialize() has to come before start(), as start() and stop() use the network, and
 * watchKeepAlive() after start(), which removes its listeners.
 */
#include "foundation/LiveConnectionObserver.h"

#include "clientAnalyzer/logs/ClientEventLogger.h"
#include "data/LiveClientEventNames.h"
#include "data/LiveServerConnectionErrorReason.h"
#include "foundation/LiveCore.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/join/ConnectLiveAction.h"
#include "foundation/messages/LiveCommunicationStreamListener.h"
#include "foundation/users/MyUserData.h"
#include "net/KeepAliveObserver.h"
#include "net/LiveCommunicationStream.h"
#include "net/NetworkWatch.h"
#include "net/relay/LiveRelayConfiguration.h"
#include "net/video/LiveStreamManager.h"
#include "runtime/rtmp/CdnConnection.h"
#include "runtime/time/Clock.h"

namespace aulivo {
namespace {

using Log = LiveClientEventNames;
using Manager = LiveServerConnectionManager;
using Change = ConnectLiveRelayServerAction;

// What sets one server apart from the others: the core's events for it and the log entry for its
// loss.
struct Server {
    std::uint32_t id;
    QString didConnect;
    QString didDisconnect;
    QString didIllegalDisconnect;
    QString didCallWhileDisconnecting;
    QString lossLog;  // empty: none
};

const std::vector<Server>& servers()
{
    using E = LiveCoreEvent;
    // Built at the first call and kept until the program ends, so the references that serverOf()
    // returns stay valid. The order is also that in which noticeLosses() handles losses.
    static const std::vector<Server> servers = {
        {ConnectionType::CENTER, E::DID_CONNECT_TO_CENTER_SERVER, E::DID_DISCONNECT_FROM_CENTER_SERVER,
         E::DID_ILLEGAL_DISCONNECT_FROM_CENTER_SERVER, E::DID_CALLING_WHILE_DISCONNECTING_FROM_CENTER_SERVER,
         QString()},
        {ConnectionType::RELAY, E::DID_CONNECT_TO_RELAY_SERVER, E::DID_DISCONNECT_FROM_RELAY_SERVER,
         E::DID_ILLEGAL_DISCONNECT_FROM_RELAY_SERVER, E::DID_CALLING_WHILE_DISCONNECTING_FROM_RELAY_SERVER,
         Log::ERROR_4_ILLEGAL_DISCONNECT_FROM_RELAY},
        {ConnectionType::STREAMING, E::DID_CONNECT_TO_STREAMING_SERVER, E::DID_DISCONNECT_FROM_STRAMING_SERVER,
         E::DID_ILLEGAL_DISCONNECT_FROM_STRAMING_SERVER, E::DID_CALLING_WHILE_DISCONNECTING_FROM_STREAMING_SERVER,
         Log::ERROR_4_ILLEGAL_DISCONNECT_FROM_STREAMING},
        {ConnectionType::WHITEBOARD, E::DID_CONNECT_TO_WHITEBOARD_SERVER, E::DID_DISCONNECT_FROM_WHITEBOARD_SERVER,
         E::DID_ILLEGAL_DISCONNECT_FROM_WHITEBOARD_SERVER, E::DID_CALLING_WHILE_DISCONNECTING_FROM_WHITEBOARD_SERVER,
         Log::WARNING_4_ILLEGAL_DISCONNECT_FROM_WHITEBOARD},
    };
    return servers;
}

// The id has to be in the table, since the result of the search is dereferenced without a test.
const Server& serverOf(std::uint32_t id)
{
    return *std::ranges::find(servers(), id, &Server::id);
}

// Only for events that a connection manager dispatches: the cast of the target isn't checked.
const Server& serverOf(const Event& event)
{
    return serverOf(std::static_pointer_cast<Manager>(event.target())->id());
}

void setLogined(bool logined)
{
    LiveRoomDataManager::getInstance()->logined.set(logined);
}

}  // namespace

void LiveConnectionObserver::initialize()
{
    _network = _core.network();
}

void LiveConnectionObserver::start()
{
    // Makes a second start harmless: without it each listener would be there twice.
    stop();
    using This = LiveConnectionObserver;
    for (const Server& server : servers()) {
        const auto manager = Manager::getInstanceOf(server.id);
        manager->addEventListener(ConnectionManagerEvent::DID_CONNECT, {this, &This::didConnect});
        manager->addEventListener(ConnectionManagerEvent::CLOSE, {this, &This::didClose});
        manager->addEventListener(ConnectionManagerEvent::ILLEGAL_CLOSE, {this, &This::didIllegalClose});
        manager->addEventListener(ConnectionManagerEvent::IO_ERROR, {this, &This::transportFailed});
        manager->addEventListener(ConnectionManagerEvent::ASYNC_ERROR, {this, &This::transportFailed});
        manager->addEventListener(Manager::DID_CALL_WHILE_DISCONNECT, {this, &This::didCallWhileDisconnect});
        // The relay's silence is measured on its stream instead, see secondsOfSilence in
        // keepConnections().
        if (server.id != ConnectionType::RELAY)
            manager->addEventListener(ConnectionManagerEvent::PING_OUT, {this, &This::didPingOut});
    }
    Manager::relay()->addEventListener(CdnConnection::error, {this, &This::cdnFailed});
    const auto whiteboard = Manager::whiteboard();
    whiteboard->addEventListener(ConnectionManagerEvent::WILL_RECONNECT,
                                 {this, &This::willReconnectToWhiteboardServer});
    whiteboard->addEventListener(ConnectionManagerEvent::DID_RECONNECT, {this, &This::didReconnectToWhiteboardServer});
    whiteboard->addEventListener(ConnectionManagerEvent::CONNECTION_ERROR, {this, &This::didFailOnWhiteboardServer});
    keepConnections();
}

// Handles each connection that is missing by now as if its ILLEGAL_CLOSE had just arrived.
void LiveConnectionObserver::noticeLosses()
{
    const auto self = share(this);  // the loss of most servers ends the seminar
    for (const Server& server : servers()) {
        if (Manager::getInstanceOf(server.id)->isMissing())
            lost(server.id);
    }
}

void LiveConnectionObserver::watchKeepAlive()
{
    const auto center = Manager::center();
    // Forgets a silence noted earlier, so that the observation begins with none.
    _centerIsAwaitedSinceMs.reset();
    center->startKeepAliveObservation();
    center->addEventListener(KeepAliveObserver::DID_KEEP_ALIVE_ALERT,
                             {this, &LiveConnectionObserver::didKeepAliveAlert});
    center->addEventListener(KeepAliveObserver::DID_KEEP_ALIVE_RECOVER,
                             {this, &LiveConnectionObserver::didKeepAliveRecover});
}

void LiveConnectionObserver::stop()
{
    // Cleared before the keepers go, so that nothing set off by dropping them reaches
    // tellNetwork().
    _network->onTurn = {};
    _center.reset();
    _whiteboard.reset();
    _relay.reset();
    // Takes away everything that this object listens to on the managers, including the relay's CDN
    // errors and the center's keep-alive events.
    for (const Server& server : servers())
        Manager::getInstanceOf(server.id)->removeEventListenersOf(this);
}

// Connected and closed

void LiveConnectionObserver::didConnect(Event& event)
{
    _core.dispatchEvent(make<LiveCoreEvent>(serverOf(event).didConnect));
}

void LiveConnectionObserver::didClose(Event& event)
{
    const Server& server = serverOf(event);
    // Set before the event goes out, so that its listeners already find the user logged out.
    // Closing another server leaves the login as it is.
    if (server.id == ConnectionType::CENTER)
        setLogined(false);
    _core.dispatchEvent(make<LiveCoreEvent>(server.didDisconnect));
}

void LiveConnectionObserver::didIllegalClose(Event& event)
{
    lost(serverOf(event).id);
}

// Decides between three outcomes. A lost whiteboard is announced and left to its keeper. A lost
// relay or streaming server is passed over in silence if this user has a relay keeper and the
// network explains the loss. Any other loss ends the seminar, and so does that of the center.
void LiveConnectionObserver::lost(std::uint32_t id)
{
    const Server& server = serverOf(id);
    // Logged before the decision, so a loss that gets mended is in the log too. The center has no
    // entry.
    if (!server.lossLog.isEmpty())
        ClientEventLogger::submit(server.lossLog);
    const auto loss = make<LiveCoreEvent>(server.didIllegalDisconnect);
    if (id == ConnectionType::WHITEBOARD) {
        _whiteboard->lost();
        _core.dispatchEvent(loss);
        return;
    }
    // Only the audience has a relay keeper; for others the loss of the relay or streaming server
    // can't be mended.
    const bool mayBeMended = id != ConnectionType::CENTER && _relay;
    if (mayBeMended && _network->explainsLossOf(*Manager::getInstanceOf(id))) {
        if (id == ConnectionType::RELAY && _relay->isSound())  // else it is being replaced
            _relay->lost();
        return;
    }
    // If this returns true, the end has been dealt with: the login stays and the loss isn't
    // announced.
    if (_core.endAsTold())  // in a room that is as it was
        return;
    setLogined(false);
    // The loss event goes along with the closing and isn't dispatched here as well.
    _core.closeFromServer(loss);
}

void LiveConnectionObserver::didCallWhileDisconnect(Event& event)
{
    _core.dispatchEvent(make<LiveCoreEvent>(serverOf(event).didCallWhileDisconnecting, event.value()));
}

// Trouble

void LiveConnectionObserver::transportFailed(ConnectionManagerEvent& event)
{
    // Only logs. What becomes of the connection is decided when it closes.
    const bool isIoError = event.type() == ConnectionManagerEvent::IO_ERROR;
    ClientEventLogger::submit(isIoError ? Log::WARNING_IOERROR : Log::WARNING_ASYNCERROR,
                              ClientEventLogger::getEventDescription(event));
}

void LiveConnectionObserver::didPingOut(ConnectionManagerEvent& event)
{
    ClientEventLogger::submit(Log::WARNING_PING_OUT, ClientEventLogger::getEventDescription(event));
    // A missed ping isn't a loss yet: the network is told to doubt, and the connection stays open.
    _network->doubt();
    _core.passOn(event);
}

void LiveConnectionObserver::cdnFailed(ErrorEvent& event)
{
    ClientEventLogger::submit(Log::WARNING_FAILED_CONNECT_TO_AKAMAI, u"(%1)"_s.arg(event.id()) + event.text());
}

void LiveConnectionObserver::didKeepAliveAlert()
{
    ClientEventLogger::submit(Log::ERROR_FAILED_KEEP_ALIVE);
    // The alert comes only after the silence has lasted for the alert duration, so the wait is
    // dated back by it. Two seconds after the alert, secondsOfSilence gives that duration plus 2.
    _centerIsAwaitedSinceMs = clock::now() - KeepAliveObserver::DEFAULT_ALERT_DURATION_MS;
    _network->doubt();
}

void LiveConnectionObserver::didKeepAliveRecover()
{
    ClientEventLogger::submit(Log::WARNING_KEEP_ALIVE_RECOVERED);
    _centerIsAwaitedSinceMs.reset();
}

/// While the center alone is silent, the audience still receives everybody's picture and sound.
void LiveConnectionObserver::tellNetwork()
{
    const auto room = LiveRoomDataManager::getInstance();
    const bool isThere = _network->isThere();
    // Without a relay keeper both values are the same. With a sound relay but no network,
    // receiving is true and keepAlive false.
    room->receiving.set(isThere || (_relay && _relay->isSound()));
    room->keepAlive.set(isThere);
}

// Connected anew

void LiveConnectionObserver::keepConnections()
{
    _network->onTurn = {this, &LiveConnectionObserver::tellNetwork};
    // The center gets no action for reconnecting; lost() never treats its loss as one that can be
    // mended.
    _center = _network->keep(Manager::center(), {});
    _center->isVital = true;
    _center->isLeftHanging = true;
    // Zero while nothing is awaited: value_or(now) then makes the difference now - now.
    _center->secondsOfSilence = {this, [this] {
                                     const double now = clock::now();
                                     return (now - _centerIsAwaitedSinceMs.value_or(now)) / 1000;
                                 }};
    _whiteboard = _network->keep(Manager::whiteboard(), &ConnectLiveAction::reconnectWhiteboardServer);
    // Leaves _relay null for everybody else, which lost() and tellNetwork() rely on. stop() has
    // reset it, so none remains from an earlier role.
    if (!MyUserData::getInstance()->asAudience())
        return;
    _relay = _network->keep(Manager::relay(), {this, &LiveConnectionObserver::replaceRelay});
    _relay->isVital = true;
    _relay->triesAllWays = true;
    _relay->secondsOfSilence = [] { return LiveStreamManager::secondsOfSilence(ConnectionType::RELAY); };
    _relay->isStillPlayed = [] { return LiveStreamManager::isStillPlayed(ConnectionType::RELAY); };
    _relay->onTurn = {this, [this] {
                          // While the network is there, receiving is true whatever the relay does,
                          // so its turns matter only without it.
                          if (!_network->isThere())
                              tellNetwork();
                      }};
}

// The relay keeper's way to a new connection. An attempt still running is ended first, so that two
// don't compete. With an unknown entrance the relay settings stay as they are; otherwise the
// choice starts over.
void LiveConnectionObserver::replaceRelay()
{
    Change::destroyRunning();
    if (_relay->entrance() != Entrance::Unknown)
        beginWithPrimaryRelay();
    changeRelay(Change::CAUSE_CHANGE_EDGE, false);
}

void LiveConnectionObserver::changeRelay(Change::Cause cause, bool isEdgeFailover)
{
    using Failed = ConnectLiveErrorEvent;
    // Listeners and the former relay are set before run(), so that even an immediate result finds
    // them in place. Success goes straight to the keeper; both kinds of failure end in
    // didNotChangeRelay().
    const auto change = make<Change>();
    change->addEventListener(ConnectionManagerEvent::DID_CONNECT, {_relay.get(), &ConnectionKeeper::connected});
    change->addEventListener(ConnectionManagerEvent::CONNECTION_ERROR,
                             {this, [this] {
                                  // A plain connection error names no server or reason, so it is
                                  // turned into the kind of event that a protocol error already
                                  // is.
                                  const auto failure =
                                      make<Failed>(Failed::DID_CONNECT_ERROR_ON_RELAY_SERVER,
                                                   LiveServerConnectionErrorReason::ERROR_CONNECT_FAILED);
                                  ClientEventLogger::submit(Log::ERROR_FAILED_RECONNECT_ON_RELAY,
                                                            ClientEventLogger::getEventDescription(*failure));
                                  didNotChangeRelay(*failure);
                              }});
    change->addEventListener(Failed::DID_PROTOCOL_ERROR_ON_RELAY_SERVER,
                             {this, &LiveConnectionObserver::didNotChangeRelay});
    change->setFormerRelay(_relay->entrance());
    change->run(cause, isEdgeFailover);
}

/// The seminar can't go on without a relay, once the service has sent us away from one that was sound. Whether there is
/// another shows only while there is a network.
void LiveConnectionObserver::didNotChangeRelay(ConnectLiveErrorEvent& failure)
{
    if (!_network->explainsLossOf(*Manager::relay()))
        return _core.connectFailed(failure);
    // Comes before lost(), so that an attempt which the keeper makes then starts from these
    // settings.
    beginWithPrimaryRelay();  // the failed attempt has ended at the secondary
    _relay->lost();
}

/// As who joins now, unless the service says otherwise.
void LiveConnectionObserver::beginWithPrimaryRelay()
{
    const auto edges = LiveRoomDataManager::getInstance()->edgeInfo();
    const auto relay = LiveRelayConfiguration::getInstance();
    // A custom relay is dropped in any case. The secondary is used only if there is edge
    // information that asks for it; without any, the primary is.
    relay->setCustomRelay({});
    relay->setUsePrimary(!edges || !edges->useSecondary);
}

void LiveConnectionObserver::reconnectWhiteboard()
{
    // Before start() and after stop() there is no keeper, and the call does nothing.
    if (_whiteboard)
        _whiteboard->connectAnew();
}

void LiveConnectionObserver::willReconnectToWhiteboardServer()
{
    _core.dispatchEvent(make<LiveCoreEvent>(LiveCoreEvent::WILL_RECONNECT_TO_WHITEBOARD_SERVER));
}

/// Also a call that has failed on a sound connection comes as its error.
void LiveConnectionObserver::didFailOnWhiteboardServer()
{
    if (!Manager::whiteboard()->isConnected())
        _whiteboard->lost();
}

/// Its communication stream ended with the old connection. The stream's reader is shared with the center server's.
void LiveConnectionObserver::didReconnectToWhiteboardServer()
{
    // The old stream is disposed of before the new one is listened to. As the reader is shared,
    // the center's stream has to be listened to again afterwards. Keeper and core hear of the new
    // connection last, when both streams are set up.
    LiveCommunicationStream::disposeStream(ConnectionType::WHITEBOARD);
    LiveCommunicationStreamListener::listenTo(ConnectionType::WHITEBOARD);
    LiveCommunicationStreamListener::listenTo(ConnectionType::CENTER);
    _whiteboard->connected();
    _core.dispatchEvent(make<LiveCoreEvent>(LiveCoreEvent::DID_RECONNECT_TO_WHITEBOARD_SERVER));
}

}  // namespace aulivo
