#pragma once

#include "net/LiveServerConnectionManager.h"
#include "runtime/event/ErrorEvent.h"
#include "runtime/time/Timer.h"

namespace aulivo {

class LiveCore;

/// Watches the servers of the joined seminar for the LiveCore. The whiteboard is connected again when it is lost; the
/// loss of any other server ends the seminar.
class LiveConnectionObserver final : public Object {
public:
    explicit LiveConnectionObserver(LiveCore& core) : _core(core) {}

    void start();
    void noticeLosses();  ///< of servers that were lost before anybody watched them
    void watchKeepAlive();
    void stop();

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

    void willReconnectToWhiteboardServer();
    void didReconnectToWhiteboardServer();

    LiveCore& _core;
    std::shared_ptr<Timer> _reconnectWhiteboardServerTimer = make<Timer>(WHITEBOARD_SERVER_RECONNECT_DURATION, 1);

    static constexpr double WHITEBOARD_SERVER_RECONNECT_DURATION = 200;
};

}  // namespace aulivo
