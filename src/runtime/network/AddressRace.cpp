#include "runtime/network/AddressRace.h"

#include <QSslSocket>
#include <algorithm>

#include "runtime/object/Singletons.h"
#include "runtime/object/UncaughtErrors.h"

namespace aulivo {
namespace {

constexpr double headStartMs = 300;

/// Who has won in place of the first address: a way that loses packets would cost each connection its head start. Where
/// the first one wins, the name server's order holds. It shares out the work, and leads away from a machine that
/// accepts connections and then falls silent.
struct Winners {
    QHash<QString, QHostAddress> byName;

    static std::shared_ptr<Winners> instance()
    {
        return Singletons::get<Winners>([] { return std::make_shared<Winners>(); });
    }
};

/// Both kinds take turns, beginning with the one that the system prefers.
std::deque<QHostAddress> alternating(const QList<QHostAddress>& addresses)
{
    std::deque<QHostAddress> preferred;
    std::deque<QHostAddress> others;
    for (const QHostAddress& address : addresses)
        (address.protocol() == addresses.front().protocol() ? preferred : others).push_back(address);
    std::deque<QHostAddress> all;
    while (!preferred.empty()) {
        all.push_back(preferred.front());
        preferred.pop_front();
        if (!others.empty())
            std::swap(preferred, others);
    }
    return all;
}

}  // namespace

AddressRace::~AddressRace()
{
    Schedule::instance().cancel(_next);
}

void AddressRace::run(const QNetworkProxy& proxy)
{
    if (proxy.type() != QNetworkProxy::NoProxy || !QHostAddress(_server.host).isNull())
        tryAt(_server.host, proxy);
    else
        hosts::lookUp(_server.host, {this, &AddressRace::found});
}

void AddressRace::found(const QHostInfo& info)
{
    _isServerKnown = !info.addresses().isEmpty();
    if (!_isServerKnown)
        return onFailed(info.errorString());
    QList<QHostAddress> addresses = info.addresses();
    const auto winner = addresses.indexOf(Winners::instance()->byName.value(_server.host));
    if (winner > 0)
        addresses.move(winner, 0);
    _addresses = alternating(addresses);
    _first = _addresses.front();
    tryNext();
}

void AddressRace::tryNext()
{
    Schedule::instance().cancel(std::exchange(_next, 0));
    const QHostAddress address = _addresses.front();
    _addresses.pop_front();
    if (!_addresses.empty())
        _next = Schedule::instance().after(headStartMs, Callback<void()>(this, &AddressRace::tryNext));
    tryAt(address.toString(), QNetworkProxy::NoProxy);
}

void AddressRace::tryAt(const QString& host, const QNetworkProxy& proxy)
{
    Socket owned(_kind == Sockets::Plain ? std::make_unique<QTcpSocket>().release()
                                         : std::make_unique<QSslSocket>().release());
    QTcpSocket* const socket = owned.get();
    _sockets.push_back(std::move(owned));
    // Queued: some errors show while the socket is still being asked
    const auto tell = [&](auto signal, void (AddressRace::*step)(const QTcpSocket*)) {
        const Callback<void(const QTcpSocket*)> call(this, step);
        QObject::connect(
            socket, signal, socket, [=] { UncaughtErrors::guard([&] { call(socket); }); }, Qt::QueuedConnection);
    };
    tell(&QAbstractSocket::connected, &AddressRace::connected);
    tell(&QAbstractSocket::errorOccurred, &AddressRace::failed);
    socket->setProxy(proxy);
    socket->connectToHost(host, static_cast<quint16>(_server.port));
}

void AddressRace::connected(const QTcpSocket* socket)
{
    if (socket->state() != QAbstractSocket::ConnectedState)
        return;  // lost again, as will be told
    Schedule::instance().cancel(std::exchange(_next, 0));
    Socket winner = take(socket);
    _addresses.clear();
    _sockets.clear();
    winner->disconnect();
    if (winner->peerAddress() != _first)
        Winners::instance()->byName[_server.host] = winner->peerAddress();
    onWon(std::move(winner));
}

void AddressRace::failed(const QTcpSocket* socket)
{
    const Socket loser = take(socket);
    if (!loser)  // it had won before
        return;
    if (!_addresses.empty())
        tryNext();
    else if (_sockets.empty())
        onFailed(loser->errorString());
}

AddressRace::Socket AddressRace::take(const QTcpSocket* socket)
{
    const auto found = std::ranges::find(_sockets, socket, &Socket::get);
    if (found == _sockets.end())
        return {};
    Socket taken = std::move(*found);
    _sockets.erase(found);
    return taken;
}

}  // namespace aulivo
