/*
 * Joins the live seminar step by step. It first looks for ways to the center and whiteboard
 * servers, then connects the center, for hosts the streaming server, the whiteboard, and for the
 * audience the relay server. Each step starts from the success of the one before and goes on only
 * if `passed` allows it; a failure is told through `failed`. The addresses and ways found early
 * are kept for the later steps, and the login argument also outlives the action for a later
 * reconnect of the whiteboard.
 */
#include "foundation/join/ConnectLiveAction.h"

#include "core/DebugTrace.h"
#include "core/postNotification.h"
#include "data/ConnectLiveErrorEvent.h"
#include "data/settings/LiveDefine.h"
#include "foundation/join/LiveWhiteboardLoginArgument.h"
#include "foundation/messages/LiveCommunicationStreamListener.h"
#include "foundation/messages/LiveNetConnectionEventListener.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "foundation/users/MyUserData.h"
#include "net/relay/LiveRelayConfiguration.h"
#include "runtime/object/Singletons.h"

namespace aulivo {

using Done = ConnectLiveEvent;
using Failed = ConnectLiveErrorEvent;
using Notices = SeminarSDKNotificationNames;

/// What is told when the connection to a server stands or fails.
struct ConnectLiveAction::Server {
    std::uint32_t id;
    QString name;
    QString didConnect;
    InternedName nDidConnect;
    QString didFail;
    InternedName nDidFail;
};

namespace {

struct LastJoin {
    Value loginArgument;
};

LastJoin& lastJoin()
{
    // Created on first use and shared by all actions, so a reconnect finds the argument of a join
    // that another instance made.
    return *Singletons::get<LastJoin>([] { return std::make_shared<LastJoin>(); });
}

void trace(const QString& text)
{
    DebugTrace::sendLog(u"[ConnectLiveAction] "_s + text);
}

QString modeIn(const Value& loginArgument)
{
    const Value mode = loginArgument["applicationMode"];
    // Anything but text counts as no mode, which lets the callers fall back on the user's role.
    return mode.isText() ? mode.toText() : QString();
}

QString modeOnCenter(const Value& loginArgument)
{
    // A mode in the login argument wins over the role; without one, whoever isn't in the audience
    // joins as presenter.
    const QString mode = modeIn(loginArgument);
    if (!mode.isEmpty())
        return mode;
    return MyUserData::getInstance()->asAudience() ? ConnectionType::MODE_AUDIENCE_ON_CENTER
                                                   : ConnectionType::MODE_PRESENTER_ON_CENTER;
}

}  // namespace

void ConnectLiveAction::run(const Value& loginArgument)
{
    // Must come first: a refused start leaves the argument of the last join untouched.
    if (!start(Notices::nWillStartConnectLiveAction))
        return;
    _loginArgument = loginArgument;
    // Stored at the start, so it stays even if this join fails later.
    lastJoin().loginArgument = loginArgument;
    trace(u"startCheckProtocol"_s);
    race(LiveDefine::getInstance()->centerServerAddress(), {this, &ConnectLiveAction::centerFound},
         {this, &ConnectLiveAction::centerNotFound});
}

void ConnectLiveAction::destroy()
{
    ConnectingAction::destroy();
    // Drops the listener of a connection still under way. Those of connected servers are no longer
    // held here and stay with the dispatcher.
    forgetCalls();
}

// Ways to the servers

void ConnectLiveAction::centerFound(ProtocolCheckActionEvent& way)
{
    const auto define = LiveDefine::getInstance();
    const QString host = define->centerServerAddress();
    // Stored before `passed`, as a listener may already react to that step.
    _centerServerURL = way.winner().uri(host, define->centerApplicationName(), define->seminarId());
    trace(u"centerServerURL="_s + _centerServerURL);
    if (!passed(Done::DID_PROTOCOL_COMPLETE_ON_CENTER_SERVER, Notices::nDidCheckProtocolToCenterServer))
        return;
    // On a shared host the same way serves the whiteboard without a second race. It isn't added to
    // `_reached` here because `whiteboardFound` does so: one host gives one entry, two hosts give
    // two.
    if (define->whiteBoardServerAddress() == host)
        return whiteboardFound(way);
    _reached.push_back(share(&way));
    race(define->whiteBoardServerAddress(), {this, &ConnectLiveAction::whiteboardFound},
         {this, &ConnectLiveAction::whiteboardNotFound});
}

void ConnectLiveAction::whiteboardFound(ProtocolCheckActionEvent& way)
{
    _reached.push_back(share(&way));
    const auto define = LiveDefine::getInstance();
    _whiteboardServerURL =
        way.winner().uri(define->whiteBoardServerAddress(), define->whiteboardApplicationName(), define->seminarId());
    trace(u"whiteboardServerURL="_s + _whiteboardServerURL);
    // Connecting begins only now, with both addresses known.
    if (passed(Done::DID_PROTOCOL_COMPLETE_ON_WHITEBOARD_SERVER, Notices::nDidCheckProtocolToWhiteboardServer))
        connectToCenterServer();
}

void ConnectLiveAction::centerNotFound()
{
    // No connection was tried, so there is no reason to give and the event carries 0.
    failed(Failed::DID_PROTOCOL_ERROR_ON_CENTER_SERVER, 0, Notices::nDidErrorCheckProtocolToCenterServer, share(this));
}

void ConnectLiveAction::whiteboardNotFound()
{
    failed(Failed::DID_PROTOCOL_ERROR_ON_WHITEBOARD_SERVER, 0, Notices::nDidErrorCheckProtocolToWhiteboardServer,
           share(this));
}

// Connections

void ConnectLiveAction::connect(const Server& server, const QString& uri, ConnectionProxy::Arguments arguments,
                                Next next)
{
    trace(u"connectTo"_s + server.name);
    const auto connector = makeConnector();
    // Listens before connecting, so that no outcome is missed.
    await(*connector, server, next);
    const auto manager = connector->connect(server.id, uri, std::move(arguments));
    // Before the server can say anything
    _calls = make<LiveNetConnectionEventListener>(manager);
    LiveRemoteEventDispatcher::getInstance()->addNetConnectionEventListener(_calls);
}

void ConnectLiveAction::await(EventSource& connecting, const Server& server, Next next)
{
    // Capturing by value copies the Server behind the reference, so the reaction doesn't depend on
    // the caller's object. The relay action reports with the same events as a connector, so both
    // can be awaited here.
    connecting.addEventListener(ConnectionManagerEvent::DID_CONNECT, {this, [=, this] { didConnect(server, next); }});
    connecting.addEventListener(
        ConnectionManagerEvent::CONNECTION_ERROR,
        {this, [=, this](ConnectionManagerEvent& event) { didNotConnect(server, event.reason()); }});
}

void ConnectLiveAction::didConnect(const Server& server, Next next)
{
    trace(u"didConnectTo"_s + server.name + u"SuccessHandler"_s);
    _calls.reset();  // the dispatcher keeps them
    // `next` is the method for the following step; it isn't called if `passed` says no.
    if (passed(server.didConnect, server.nDidConnect))
        (this->*next)();
}

void ConnectLiveAction::didNotConnect(const Server& server, std::uint32_t reason)
{
    trace(u"didConnectTo"_s + server.name + u"ErrorHandler"_s);
    // Done before the failure is told, so that whoever reacts to it no longer meets the listener
    // of the failed connection.
    forgetCalls();
    failed(server.didFail, reason, server.nDidFail, reason);
}

/// Those of a server that isn't connected yet; the next join makes its own.
void ConnectLiveAction::forgetCalls()
{
    // The member is emptied first, so a second call, such as `destroy` after a failed connection,
    // does nothing.
    if (const auto calls = std::exchange(_calls, nullptr)) {
        LiveRemoteEventDispatcher::getInstance()->removeNetConnectionEventListener(calls);
        calls->destroy();
    }
}

void ConnectLiveAction::connectToCenterServer()
{
    static const Server center = {ConnectionType::CENTER,
                                  u"CenterServer"_s,
                                  Done::DID_CONNECT_COMPLETE_ON_CENTER_SERVER,
                                  Notices::nDidConnectToCenterServer,
                                  Failed::DID_CONNECT_ERROR_ON_CENTER_SERVER,
                                  Notices::nDidErrorConnectToCenterServer};
    // The center gets two arguments, the mode and the whole login argument; the whiteboard gets a
    // single record instead.
    connect(center, _centerServerURL, {modeOnCenter(_loginArgument), _loginArgument},
            &ConnectLiveAction::didConnectToCenterServer);
}

void ConnectLiveAction::didConnectToCenterServer()
{
    LiveCommunicationStreamListener::listenTo(ConnectionType::CENTER);
    // Only hosts need the streaming server; the others go straight to the whiteboard, where both
    // paths meet again.
    if (MyUserData::getInstance()->asHost())
        connectToStreamingServer();
    else
        connectToWhiteboardServer();
}

void ConnectLiveAction::connectToStreamingServer()
{
    static const Server streaming = {ConnectionType::STREAMING,
                                     u"StreamingServer"_s,
                                     Done::DID_CONNECT_COMPLETE_ON_STREAMING_SERVER,
                                     Notices::nDidConnectToStreamingServer,
                                     Failed::DID_CONNECT_ERROR_ON_STREAMING_SERVER,
                                     Notices::nDidErrorConnectToStreamingServer};
    // Uses the center's address; the mode tells this connection from the first one. No streams are
    // listened to here, so the whiteboard follows directly.
    connect(streaming, _centerServerURL, {ConnectionType::MODE_STREAMING, MyUserData::getInstance()->pid},
            &ConnectLiveAction::connectToWhiteboardServer);
}

void ConnectLiveAction::connectToWhiteboardServer()
{
    static const Server whiteboard = {ConnectionType::WHITEBOARD,
                                      u"WhiteboardServer"_s,
                                      Done::DID_CONNECT_COMPLETE_ON_WHITEBOARD_SERVER,
                                      Notices::nDidConnectToWhiteboardServer,
                                      Failed::DID_CONNECT_ERROR_ON_WHITEBOARD_SERVER,
                                      Notices::nDidErrorConnectToWhiteboardServer};
    connect(whiteboard, _whiteboardServerURL,
            {LiveWhiteboardLoginArgument::createWith(_loginArgument["userName"].toText(), modeIn(_loginArgument))},
            &ConnectLiveAction::didConnectToWhiteboardServer);
}

void ConnectLiveAction::didConnectToWhiteboardServer()
{
    LiveCommunicationStreamListener::listenTo(ConnectionType::WHITEBOARD);
    // The relay server is for the audience alone; for everybody else the join ends here.
    if (MyUserData::getInstance()->asAudience())
        connectToRelayServer();
    else
        completeLoginSeminar();
}

void ConnectLiveAction::connectToRelayServer()
{
    static const Server relay = {ConnectionType::RELAY,
                                 u"RelayServer"_s,
                                 Done::DID_CONNECT_COMPLETE_ON_RELAY_SERVER,
                                 Notices::nDidConnectToRelayServer,
                                 Failed::DID_CONNECT_ERROR_ON_RELAY_SERVER,
                                 Notices::nDidErrorConnectToRelayServer};
    const Value isAkamai = LiveRelayConfiguration::getInstance()->useAkamai();
    trace(u"connectToRelayServer isAkamai="_s + isAkamai.toText());
    _relayAction = make<ConnectLiveRelayServerAction>();
    // Hands over the ways already found, one or two depending on whether the center and whiteboard
    // share a host.
    _relayAction->setAlreadySuccessProtocolCheckActionEvents(_reached);
    // Tells the outcome of the relay's protocol check as this action's own, so listeners needn't
    // know of the inner action.
    _relayAction->addEventListener(
        {Done::DID_PROTOCOL_COMPLETE_ON_RELAY_SERVER, Failed::DID_PROTOCOL_ERROR_ON_RELAY_SERVER},
        {this, [this](Event& event) { dispatchEvent(share(&event)); }});
    // Success leads to the end of the join; as with the connectors, listening starts before the
    // run.
    await(*_relayAction, relay, &ConnectLiveAction::completeLoginSeminar);
    _relayAction->run();
}

void ConnectLiveAction::completeLoginSeminar()
{
    trace(u"completeLoginSeminar\n"_s);
    dispatchEvent(make<Done>(Done::DID_COMPLETE_CONNECT_SEMINAR, _loginArgument));
    // A listener to the completion may have stopped the action, so this is asked again before the
    // notification goes out.
    if (!goOn())
        return;
    postNotification(Notices::nDidEndConnectLiveAction, _loginArgument);
    destroy();
}

void ConnectLiveAction::reconnectWhiteboardServer()
{
    const Value loginArgument = lastJoin().loginArgument;
    // Without an earlier join there is nothing to repeat.
    if (loginArgument.isNothing())
        return;
    const auto whiteboard = LiveServerConnectionManager::whiteboard();
    // Tells the server whether the connection was lost to a missed keep-alive or is renewed for
    // another cause.
    const QString reason = whiteboard->timeoutKeepAlive ? u"RECONNECT_FAILED_PING"_s : u"RECONNECT"_s;
    // The kept argument supplies only the mode; the name comes from the user's current data.
    whiteboard->reconnect(
        {LiveWhiteboardLoginArgument::createWith(MyUserData::getInstance()->uid, modeIn(loginArgument)), reason});
}

}  // namespace aulivo
