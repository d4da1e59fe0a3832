#pragma once

#include <vector>

#include "runtime/event/EventSource.h"

namespace aulivo {

/// The servers of the live seminar, as far as logs need them.
class ILogServers {
public:
    virtual ~ILogServers() = default;

    [[nodiscard]] virtual bool isConnectedCenterServer() const = 0;
    virtual void callingCenterServer(const QString& method, const std::vector<Value>& arguments) = 0;
    [[nodiscard]] virtual QString relayIdentifiedIp() const = 0;
    [[nodiscard]] virtual QString relayUri() const = 0;
    /// See ConnectionType; 0 for what is no live connection.
    [[nodiscard]] virtual std::uint32_t connectionId(const std::shared_ptr<EventSource>& source) const = 0;
};

/// Whom the logs are about.
class ILogUser {
public:
    virtual ~ILogUser() = default;

    [[nodiscard]] virtual QString uid() const = 0;
};

/// What the client tells the center server about itself. No answer is awaited, and what cannot be sent is lost.
namespace CenterServerLog {

/// To be given by the session above; nothing can be sent before.
void setSession(std::shared_ptr<ILogServers> servers, std::shared_ptr<ILogUser> user);
[[nodiscard]] const std::shared_ptr<ILogServers>& servers();

[[nodiscard]] bool isConnected();
/// The user's name and id go ahead of the arguments. Nothing happens while the center server isn't connected.
void call(const QString& method, std::vector<Value> arguments);

/// Shows on the device what was sent. It tells what people do, so only debug builds show it.
void trace(const QString& line);

}  // namespace CenterServerLog
}  // namespace aulivo
