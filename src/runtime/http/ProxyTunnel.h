#pragma once

#include "runtime/network/AddressRace.h"

namespace aulivo {

/// A connection through the RacingProxy. It ends with its client.
class ProxyTunnel final : public QObject {
public:
    ProxyTunnel(QTcpSocket& client, QByteArray password);  ///< without the password, nobody is let through

private:
    void readRequest();
    void connectTo(const hosts::Address& server);
    void join(AddressRace::Socket server);
    void refuse(const QByteArray& status);

    QTcpSocket& _client;
    QByteArray _password;
    std::shared_ptr<AddressRace> _race;
    AddressRace::Socket _server;
};

}  // namespace aulivo
