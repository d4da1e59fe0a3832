#pragma once

#include <QTcpServer>
#include <functional>

#include "service/net/SocketLink.h"

namespace aulivo::service {

/// A port of the loopback interface that hands out what connects to it.
class Listener final : private QTcpServer {
public:
    using Accept = std::function<void(std::shared_ptr<Link>)>;

    Listener(quint16 port, Accept accept);  ///< 0: any free port

    [[nodiscard]] quint16 port() const { return serverPort(); }
    void stop() { close(); }  ///< further clients are refused

private:
    void incomingConnection(qintptr descriptor) override { _accept(make<SocketLink>(descriptor)); }

    Accept _accept;
};

}  // namespace aulivo::service
