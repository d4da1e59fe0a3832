#pragma once

#include "core/Provided.h"
#include "runtime/event/EventSource.h"

namespace aulivo {

/// The servers of the live seminar, as far as logs need them. The session above provides it.
class LogServers : public Provided<LogServers> {
public:
    [[nodiscard]] virtual bool isConnectedCenterServer() const { return false; }
    virtual void callingCenterServer(const QString& /*method*/, const std::vector<Value>& /*arguments*/) {}
    [[nodiscard]] virtual QString relayIdentifiedIp() const { return {}; }
    [[nodiscard]] virtual QString relayUri() const { return {}; }
    /// See ConnectionType; 0 for what is no live connection.
    [[nodiscard]] virtual std::uint32_t connectionId(const std::shared_ptr<EventSource>& /*source*/) const { return 0; }
};

}  // namespace aulivo
