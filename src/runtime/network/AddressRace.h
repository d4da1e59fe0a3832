#pragma once

#include <QNetworkProxy>
#include <QTcpSocket>
#include <deque>
#include <vector>

#include "runtime/network/Hosts.h"
#include "runtime/time/Schedule.h"

namespace aulivo {

/// Connects to whichever of a server's addresses answers first: some networks lose all packets to one kind of them
/// without a word. The next one is tried after 300 ms, or as soon as one has failed; who has beaten the first takes its
/// place next time (Happy Eyeballs, RFC 8305). Its outcome comes in a later turn, and never once it has ended with its
/// last owner.
class AddressRace final : public Object {
public:
    using Socket = std::unique_ptr<QTcpSocket, QScopedPointerDeleteLater>;  // may be at work when it is dropped
    enum class Sockets { Plain, ReadyForTls };  ///< the latter are QSslSockets, still in the clear

    explicit AddressRace(hosts::Address server, Sockets sockets = Sockets::Plain)
        : _server(std::move(server)), _kind(sockets)
    {
    }
    ~AddressRace() override;

    /// A proxy is asked for the server by its name, and knows the addresses itself.
    void run(const QNetworkProxy& proxy = QNetworkProxy::NoProxy);

    Callback<void(Socket)> onWon;  ///< something may have arrived already
    Callback<void(const QString& reason)> onFailed;
    [[nodiscard]] bool isServerKnown() const { return _isServerKnown; }  ///< its name leads to addresses

private:
    void found(const QHostInfo& info);
    void tryNext();
    void tryAt(const QString& host, const QNetworkProxy& proxy);
    void connected(const QTcpSocket* socket);
    void failed(const QTcpSocket* socket);
    Socket take(const QTcpSocket* socket);

    hosts::Address _server;
    Sockets _kind;
    std::deque<QHostAddress> _addresses;  // still to be tried
    QHostAddress _first;                  // of all that are tried
    std::vector<Socket> _sockets;         // on their way
    Schedule::Ticket _next = 0;
    bool _isServerKnown = true;
};

}  // namespace aulivo
