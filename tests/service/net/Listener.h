#pragma once

#include <QTcpServer>
#include <functional>

#include "service/net/SocketLink.h"

namespace aulivo::service {

/// A port that hands out what connects to it.
class Listener final : private QTcpServer {
public:
    using Accept = std::function<void(std::shared_ptr<Link>)>;

    static inline const QString thisMachine = QStringLiteral("127.0.0.1");

    /// Port 0: any free one. The machine may get the address later, and lose it in between.
    /// Its connections share the line with others, if one is given.
    Listener(quint16 port, Accept accept, const QString& address = thisMachine, std::weak_ptr<SharedLine> line = {});

    [[nodiscard]] quint16 port() const { return serverPort(); }
    void stop() { close(); }   ///< further clients are refused
    void dropPackets() const;  ///< further clients hear nothing at all

private:
    void incomingConnection(qintptr descriptor) override { _accept(make<SocketLink>(descriptor, _line)); }

    Accept _accept;
    std::weak_ptr<SharedLine> _line;
};

}  // namespace aulivo::service
