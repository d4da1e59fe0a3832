#pragma once

#include <QTcpSocket>

#include "service/net/Listener.h"

namespace aulivo::service {

/// A slow line from a server on this machine: clients connect to its port instead. As on real ones, little is underway
/// in it; the rest waits at the server.
class SlowLine final : public Object {
public:
    SlowLine(quint16 serverPort, double bytesPerSecond, double oneWayMs)
        : _serverPort(serverPort), _bytesPerSecond(bytesPerSecond), _oneWayMs(oneWayMs)
    {
    }
    ~SlowLine() override;

    [[nodiscard]] quint16 port() const { return _listener.port(); }
    void stall(double ms) { _stalledUntilMs = Schedule::instance().now() + ms; }
    [[nodiscard]] bool isOpen() const { return _client && _client->isOpen(); }

protected:
    void initialize() override;

private:
    void connect(const std::shared_ptr<Link>& client);
    void carry();
    void later(std::function<void()> arrive);

    quint16 _serverPort;
    double _bytesPerSecond;
    double _oneWayMs;
    double _carriedAtMs = 0;
    double _stalledUntilMs = 0;
    double _mayCarry = 0;  // bytes
    std::shared_ptr<Link> _client;
    QTcpSocket _server;
    Schedule::Ticket _next = 0;
    Listener _listener{0, [this](const std::shared_ptr<Link>& client) { connect(client); }};
};

}  // namespace aulivo::service
