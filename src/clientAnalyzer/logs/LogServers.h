#pragma once

#include "core/Provided.h"
#include "runtime/event/EventSource.h"

namespace aulivo {

/// The servers of the live seminar, as far as logs need them. The session above provides it.
class LogServers : public Provided<LogServers> {
public:
    [[nodiscard]] virtual bool isConnectedCenterServer() const { return false; }
    virtual void callingCenterServer(const QString& /*method*/, const std::vector<Value>& /*arguments*/) {}
    /// Dispatches ConnectionManagerEvents.
    [[nodiscard]] virtual std::shared_ptr<EventSource> centerServer() const { return make<EventSource>(); }
    /// Of all messages on the communication stream of a connection so far; none without such a stream.
    [[nodiscard]] virtual std::optional<double> communicationBytes(std::uint32_t /*connectionId*/) const { return {}; }
    [[nodiscard]] virtual QString edgeIp() const { return {}; }        ///< empty for hosts
    [[nodiscard]] virtual std::uint32_t cdnType() const { return 0; }  ///< see RelayServerType; 0: no relay
    [[nodiscard]] virtual QString relayIdentifiedIp() const { return {}; }
    [[nodiscard]] virtual QString relayUri() const { return {}; }
    /// See ConnectionType; 0 for what is no live connection.
    [[nodiscard]] virtual std::uint32_t connectionId(const std::shared_ptr<EventSource>& /*source*/) const { return 0; }
};

}  // namespace aulivo
