#pragma once

#include "core/Notification.h"
#include "data/ConnectLiveEvent.h"
#include "net/ConnectServerAction.h"
#include "net/relay/ConnectLiveRelayServerAction.h"

namespace aulivo {

class LiveNetConnectionEventListener;

/// Joins a live seminar: looks for ways to its servers, then connects them one after another. Tells each step with a
/// ConnectLiveEvent, each failure with a ConnectLiveErrorEvent, and posts a notification behind it. A run ends with
/// "didCompleteConnectSeminar", "didCancelConnectSeminar" or a failure; connections that were made stay open.
class ConnectLiveAction final : public EventSource {
public:
    void run(const Value& loginArgument);
    void cancel() { _isRunning = false; }  ///< the step under way is the last one
    void destroy();

    /// Logs in to the whiteboard again, as in the last join.
    static void reconnectWhiteboardServer();

private:
    struct Server;
    using Next = void (ConnectLiveAction::*)();
    using Raced = void (ConnectLiveAction::*)(ProtocolCheckActionEvent&);

    // Ways to the servers
    void race(const QString& host, Raced won, Raced lost);
    void centerFound(ProtocolCheckActionEvent& way);
    void centerNotFound(ProtocolCheckActionEvent& event);
    void whiteboardFound(ProtocolCheckActionEvent& way);
    void whiteboardNotFound(ProtocolCheckActionEvent& event);

    // Connections, in this order
    void connectToCenterServer();
    void didConnectToCenterServer();
    void connectToStreamingServer();
    void connectToWhiteboardServer();
    void didConnectToWhiteboardServer();
    void connectToRelayServer();
    void completeLoginSeminar();
    void connect(const Server& server, const QString& uri, ConnectionProxy::Arguments arguments, Next next);
    void await(EventSource& connecting, const Server& server, Next next);
    void didConnect(const Server& server, Next next);
    void didNotConnect(const Server& server, std::uint32_t reason);
    void forgetCalls();

    [[nodiscard]] bool passed(const QString& eventType, InternedName notification);
    [[nodiscard]] bool goesOn();
    void failed(const QString& eventType, std::uint32_t reason, InternedName notification, const Value& object);

    bool _isRunning = false;
    Value _loginArgument;
    std::shared_ptr<ProtocolCheckAction> _race;
    std::vector<ConnectLiveRelayServerAction::Reached> _reached;
    QString _centerServerURL;  // also that of the streaming server
    QString _whiteboardServerURL;
    std::shared_ptr<ConnectServerAction> _connector;
    std::shared_ptr<LiveNetConnectionEventListener> _calls;  // what the server that is being connected may call
    std::shared_ptr<ConnectLiveRelayServerAction> _relayAction;
};

}  // namespace aulivo
