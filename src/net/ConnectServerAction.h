#pragma once

#include "net/LiveServerConnectionManager.h"

namespace aulivo {

/// Starts a server connection and tells its first outcome, a ConnectionManagerEvent "didConnect" or "connectionError".
class ConnectServerAction final : public EventSource {
public:
    std::shared_ptr<LiveServerConnectionManager> connect(std::uint32_t connectionType, const QString& uri,
                                                         ConnectionProxy::Arguments arguments = {});
    void destroy();  ///< nothing is heard after it; the connection itself isn't touched

private:
    void ended(Event& event);

    std::shared_ptr<LiveServerConnectionManager> _serverConnection;  // until its first outcome
};

}  // namespace aulivo
