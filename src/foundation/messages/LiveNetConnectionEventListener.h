#pragma once

#include "foundation/messages/RemoteMessages.h"
#include "net/LiveServerConnectionManager.h"

namespace aulivo {

/// Turns what one server calls, and what the center answers to our own calls, into RemoteEvents. Listens until it is
/// destroyed or nobody holds it any more; a LiveRemoteEventDispatcher that it was added to does hold it.
class LiveNetConnectionEventListener final : public EventSource {
public:
    explicit LiveNetConnectionEventListener(std::shared_ptr<LiveServerConnectionManager> connectionManager)
        : _manager(std::move(connectionManager))
    {
    }

    void destroy();
    /// Nobody reads it yet.
    [[nodiscard]] const std::shared_ptr<LiveServerConnectionManager>& connectionManager() const { return _manager; }

protected:
    void initialize() override;

private:
    using CallHandler = ConnectionProxy::CallHandler;
    using ResultHandler = ConnectionProxy::ResultHandler;

    void report(const remoteMessages::Message& message, const Value& data);

    std::shared_ptr<LiveServerConnectionManager> _manager;
    std::vector<std::pair<QString, CallHandler>> _callHandlers;
    std::vector<std::pair<QString, ResultHandler>> _resultHandlers;
};

}  // namespace aulivo
