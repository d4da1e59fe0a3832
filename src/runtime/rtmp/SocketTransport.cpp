#include "runtime/rtmp/SocketTransport.h"

#include <linux/sockios.h>
#include <linux/tcp.h>
#include <netinet/in.h>
#include <sys/ioctl.h>
#include <sys/socket.h>

#include <QCoreApplication>
#include <QSslSocket>
#include <QTimer>
#include <chrono>

#include "runtime/network/Proxies.h"
#include "runtime/object/UncaughtErrors.h"
#include "runtime/time/Clock.h"

namespace aulivo {
namespace {

constexpr double watchEveryMs = 3000;

/// A phone's network holds a megabyte back before it drops packets, and these come again only behind all of that. By
/// satellite, this is still enough for 2.5 megabits a second.
constexpr int mostBytesUnderway = 200'000;

/// The one that the system knows: encryption and proxies have a socket within the socket. What an outer one tells as
/// its descriptor may be a number that Qt has thought up, and any other file to the system.
const QTcpSocket& innermost(const QTcpSocket& socket)
{
    const auto within = socket.findChildren<QTcpSocket*>();
    return within.isEmpty() ? socket : *within.back();
}

int descriptorOf(const QTcpSocket& socket)
{
    return static_cast<int>(innermost(socket).socketDescriptor());
}

/// Once connected, some kernels keep the window that they began with, whatever size the buffer gets. And the window's
/// own limit alone holds only until the system lets the buffer grow.
void limitWhatIsUnderway(int socket)
{
    ::setsockopt(socket, SOL_SOCKET, SO_RCVBUF, &mostBytesUnderway, sizeof mostBytesUnderway);
    ::setsockopt(socket, IPPROTO_TCP, TCP_WINDOW_CLAMP, &mostBytesUnderway, sizeof mostBytesUnderway);
}

std::int64_t bytesInHand(const QTcpSocket& socket)
{
    std::int64_t bytes = socket.bytesToWrite();
    for (const QTcpSocket* within : socket.findChildren<QTcpSocket*>())
        bytes += within->bytesToWrite();
    return bytes;
}

std::int64_t unconfirmedBytes(const QTcpSocket& socket)
{
    int heldBySystem = 0;
    ::ioctl(descriptorOf(socket), SIOCOUTQ, &heldBySystem);
    return bytesInHand(socket) + heldBySystem;
}

/// A connection that is closed on bytes which nobody has read takes what was sent last down with it. So it is only
/// ended on this side, and goes when the server has ended its own. One that still sends long after it has our last byte
/// is refused: others need the line.
void endBehindLastByte(QTcpSocket* socket)
{
    constexpr auto patience = std::chrono::seconds(30);
    constexpr double readByServerMs = 250;  // what its system has confirmed
    const auto endWhenSent = [socket] {
        if (bytesInHand(*socket) == 0)
            ::shutdown(descriptorOf(*socket), SHUT_WR);
    };
    const auto drop = [socket, confirmedAtMs = std::optional<double>()]() mutable {
        socket->readAll();
        if (unconfirmedBytes(*socket) > 0)
            return;
        if (!confirmedAtMs)
            confirmedAtMs = clock::now();
        if (clock::now() - *confirmedAtMs >= readByServerMs)
            socket->abort();
    };
    socket->setParent(QCoreApplication::instance());
    QObject::connect(socket, &QAbstractSocket::disconnected, socket, &QObject::deleteLater);
    QObject::connect(socket, &QIODevice::readyRead, socket, drop);
    // Queued: then the outer ones have passed on what they still had
    QObject::connect(&innermost(*socket), &QIODevice::bytesWritten, socket, endWhenSent, Qt::QueuedConnection);
    QTimer::singleShot(patience, socket, [socket] {
        socket->abort();
        socket->deleteLater();
    });
    socket->readAll();
    socket->flush();
    endWhenSent();
}

}  // namespace

SocketTransport::SocketTransport(RtmpAddress address, Security security, Proxy proxy)
    : _address(std::move(address)), _security(security), _proxy(proxy)
{
}

SocketTransport::~SocketTransport()
{
    close();
}

void SocketTransport::open()
{
    using Sockets = AddressRace::Sockets;
    const hosts::Address server = hosts::reach({_address.host, _address.port});
    _race = make<AddressRace>(server, _security == Security::Tls ? Sockets::ReadyForTls : Sockets::Plain);
    _race->onWon = {this, &SocketTransport::reached};
    _race->onFailed = {this, &SocketTransport::lost};
    _race->run(_proxy == Proxy::None ? QNetworkProxy::NoProxy : proxies::forConnection(server));
}

void SocketTransport::reached(AddressRace::Socket socket)
{
    _race.reset();
    _socket = socket.release();

    // Queued calls may come when this transport has gone, and some errors show while the socket is still being asked.
    const auto guarded = [this](void (SocketTransport::*step)()) {
        return [call = Callback<void()>(this, step)] { UncaughtErrors::guard(call); };
    };
    QObject::connect(_socket, &QIODevice::readyRead, _socket, guarded(&SocketTransport::received));
    QObject::connect(_socket, &QAbstractSocket::errorOccurred, _socket, guarded(&SocketTransport::failed),
                     Qt::QueuedConnection);
    auto* const encrypted = qobject_cast<QSslSocket*>(_socket);
    if (encrypted) {
        QObject::connect(encrypted, &QSslSocket::encrypted, encrypted, guarded(&SocketTransport::opened),
                         Qt::QueuedConnection);
        encrypted->setPeerVerifyName(_address.host);
        encrypted->startClientEncryption();
    }
    _socket->write(std::exchange(_early, {}));
    if (!encrypted)
        opened();
}

void SocketTransport::send(const QByteArray& bytes)
{
    if (_race)
        _early += bytes;
    else if (_socket)
        _socket->write(bytes);
}

void SocketTransport::close()
{
    Schedule::instance().cancel(std::exchange(_nextWatch, 0));
    _race.reset();
    QTcpSocket* socket = std::exchange(_socket, nullptr);
    if (!socket)
        return;
    socket->disconnect();
    if (socket->state() == QAbstractSocket::ConnectedState)
        return endBehindLastByte(socket);
    socket->abort();
    socket->deleteLater();
}

std::int64_t SocketTransport::bytesToSend() const
{
    return _socket ? unconfirmedBytes(*_socket) : _early.size();
}

std::uint32_t SocketTransport::packetsHeldBack() const
{
    tcp_info info{};
    socklen_t size = sizeof info;
    if (_socket)
        ::getsockopt(descriptorOf(*_socket), IPPROTO_TCP, TCP_INFO, &info, &size);
    return info.tcpi_rcv_ooopack;
}

QString SocketTransport::machine() const
{
    const bool isKnown = _socket && _socket->proxy().type() == QNetworkProxy::NoProxy;
    return isKnown ? _socket->peerAddress().toString() : QString();
}

void SocketTransport::opened()
{
    if (!_socket || _socket->state() != QAbstractSocket::ConnectedState)
        return;
    _socket->setSocketOption(QAbstractSocket::LowDelayOption, 1);
    limitWhatIsUnderway(descriptorOf(*_socket));
    _peerWatch.emplace(descriptorOf(*_socket));
    watch();
    onOpened();
    if (_socket && _socket->bytesAvailable() > 0)  // it spoke first
        received();
}

void SocketTransport::received()
{
    onBytes(_socket->readAll());
}

void SocketTransport::failed()
{
    if (!_socket)
        return;
    if (_socket->bytesAvailable() > 0)
        received();
    if (_socket)
        lost(_socket->errorString());
}

void SocketTransport::lost(const QString& reason)
{
    close();
    onLost(reason);
}

void SocketTransport::watch()
{
    _nextWatch = Schedule::instance().after(watchEveryMs, [this] {
        if (!_peerWatch->askWhetherGone())
            return watch();
        close();
        onVanished();
    });
}

}  // namespace aulivo
