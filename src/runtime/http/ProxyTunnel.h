#pragma once

#include "runtime/network/AddressRace.h"

namespace aulivo {

/// A connection through the RacingProxy. It ends with its client.
class ProxyTunnel final : public QObject {
public:
    /// Who doesn't say the password in time is cut off. Until it is said, the client holds its place among strangers.
    ProxyTunnel(QTcpSocket& client, QByteArray password, std::shared_ptr<void> placeOfStranger, double patienceMs);
    ~ProxyTunnel() override;

private:
    void losePatience();
    void readRequest();
    void connectTo(const hosts::Address& server);
    void join(AddressRace::Socket server);
    void refuse(const QByteArray& status);

    QTcpSocket& _client;
    QByteArray _password;
    std::shared_ptr<void> _placeOfStranger;
    Schedule::Ticket _patience = 0;
    std::shared_ptr<AddressRace> _race;
    AddressRace::Socket _server;
};

}  // namespace aulivo
