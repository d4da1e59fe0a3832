#pragma once

#include "net/LiveServerConnectionManager.h"

namespace aulivo {

struct RemoteMessage;

/// Turns what one server calls, and what the center answers to our own calls, into RemoteEvents. Listens until it is
/// destroyed or nobody holds it any more; a LiveRemoteEventDispatcher that it was added to does hold it.
class LiveNetConnectionEventListener final : public EventSource {
public:
    explicit LiveNetConnectionEventListener(std::shared_ptr<LiveServerConnectionManager> connectionManager);
    ~LiveNetConnectionEventListener() override;

    void destroy();

    [[nodiscard]] const std::shared_ptr<LiveServerConnectionManager>& connectionManager() const { return _manager; }

protected:
    void initialize() override;

private:
    void called(const RemoteMessage& message, const ConnectionProxy::Arguments& arguments);
    void answered(const RemoteMessage& message, const ConnectionProxy::Answer& answer);

    std::shared_ptr<LiveServerConnectionManager> _manager;
    std::vector<std::pair<QString, ConnectionProxy::CallHandler>> _callHandlers;
    std::vector<std::pair<QString, ConnectionProxy::ResultHandler>> _resultHandlers;
};

}  // namespace aulivo
