#pragma once

#include <QTcpSocket>

#include "service/net/Listener.h"

namespace aulivo::testing {

/// A client's socket and the other end of its line, which counts what arrives there.
struct ServedSocket {
    QTcpSocket client;
    std::shared_ptr<service::Link> server;  ///< once the client is connected
    qint64 received = 0;

    void connect() { client.connectToHost("127.0.0.1", _listener.port()); }

private:
    service::Listener _listener{0, [this](auto link) {
                                    server = std::move(link);
                                    server->onBytes = [this](const QByteArray& bytes) { received += bytes.size(); };
                                }};
};

}  // namespace aulivo::testing
