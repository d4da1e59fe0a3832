#pragma once

#include "data/ConnectLiveEvent.h"
#include "foundation/join/ConnectingAction.h"
#include "net/relay/ConnectLiveRelayServerAction.h"

namespace aulivo {

class LiveNetConnectionEventListener;

/// Joins a live seminar: looks for ways to its servers, then connects them one after another. A run ends with
/// "didCompleteConnectSeminar", "didCancelConnectSeminar" or a failure.
class ConnectLiveAction final : public ConnectingAction {
public:
    void run(const Value& loginArgument);
    void destroy() override;

    /// Logs in to the whiteboard again, as in the last join.
    static void reconnectWhiteboardServer();

private:
    struct Server;
    using Next = void (ConnectLiveAction::*)();

    // Ways to the servers
    void centerFound(ProtocolCheckActionEvent& way);
    void centerNotFound();
    void whiteboardFound(ProtocolCheckActionEvent& way);
    void whiteboardNotFound();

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

    Value _loginArgument;
    std::vector<ConnectLiveRelayServerAction::Reached> _reached;
    QString _centerServerURL;  // also that of the streaming server
    QString _whiteboardServerURL;
    std::shared_ptr<LiveNetConnectionEventListener> _calls;  // what the server that is being connected may call
    std::shared_ptr<ConnectLiveRelayServerAction> _relayAction;
};

}  // namespace aulivo
