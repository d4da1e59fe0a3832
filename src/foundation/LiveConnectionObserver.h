#pragma once

#include "data/ConnectLiveErrorEvent.h"
#include "net/LiveServerConnectionManager.h"
#include "net/relay/ConnectLiveRelayServerAction.h"
#include "runtime/event/ErrorEvent.h"

namespace aulivo {

class ConnectionKeeper;
class LiveCore;
class NetworkWatch;

/// Watches the servers of the joined seminar for the LiveCore. The whiteboard is connected again whenever it is lost;
/// the loss of any other server ends the seminar, unless only the network was away or the server has vanished without a
/// word. The center is never connected again.
class LiveConnectionObserver final : public Object {
public:
    explicit LiveConnectionObserver(LiveCore& core) : _core(core) {}

    void start();
    void noticeLosses();  ///< of servers that were lost before anybody watched them
    void watchKeepAlive();
    void tellNetwork();  ///< to the room: whether it is there
    void stop();

    void changeRelay(ConnectLiveRelayServerAction::Cause cause, bool isEdgeFailover);  ///< as the service wishes
    void reconnectWhiteboard();                                                        ///< also a sound one

protected:
    void initialize() override;

private:
    void didConnect(Event& event);
    void didClose(Event& event);
    void didIllegalClose(Event& event);
    void lost(std::uint32_t id);
    void didCallWhileDisconnect(Event& event);
    void transportFailed(ConnectionManagerEvent& event);
    void didPingOut(ConnectionManagerEvent& event);
    void cdnFailed(ErrorEvent& event);
    void didKeepAliveAlert();
    void didKeepAliveRecover();

    void keepConnections();
    void replaceRelay();
    void didNotChangeRelay(ConnectLiveErrorEvent& failure);
    static void beginWithPrimaryRelay();
    void willReconnectToWhiteboardServer();
    void didReconnectToWhiteboardServer();
    void didFailOnWhiteboardServer();

    LiveCore& _core;
    std::shared_ptr<NetworkWatch> _network;
    // While the seminar is joined
    std::shared_ptr<ConnectionKeeper> _center;
    std::optional<double> _centerIsAwaitedSinceMs;  // its last ping; none: they come as they should
    std::shared_ptr<ConnectionKeeper> _whiteboard;
    std::shared_ptr<ConnectionKeeper> _relay;  // of the audience
};

}  // namespace aulivo
