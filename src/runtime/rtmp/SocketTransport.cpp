#include "runtime/rtmp/SocketTransport.h"

#include <linux/sockios.h>
#include <sys/ioctl.h>
#include <sys/socket.h>

#include <QCoreApplication>
#include <QSslSocket>
#include <QTimer>
#include <chrono>

#include "runtime/network/Hosts.h"
#include "runtime/object/UncaughtErrors.h"

namespace aulivo {
namespace {

constexpr double watchEveryMs = 3000;

/// A connection that is closed on bytes which nobody has read takes what was sent last down with it. So it is only
/// ended on this side, and goes when the server has ended its own.
void endBehindLastByte(QTcpSocket* socket)
{
    constexpr auto patience = std::chrono::seconds(30);
    const auto* encrypted = qobject_cast<QSslSocket*>(socket);
    const auto endWhenSent = [socket, encrypted] {
        if (socket->bytesToWrite() == 0 && (!encrypted || encrypted->encryptedBytesToWrite() == 0))
            ::shutdown(static_cast<int>(socket->socketDescriptor()), SHUT_WR);
    };
    socket->setParent(QCoreApplication::instance());
    QObject::connect(socket, &QAbstractSocket::disconnected, socket, &QObject::deleteLater);
    QObject::connect(socket, &QIODevice::readyRead, socket, [socket] { socket->readAll(); });
    // Queued: an encrypted socket reports bytes as written while it still has them in hand
    QObject::connect(socket, &QIODevice::bytesWritten, socket, endWhenSent, Qt::QueuedConnection);
    if (encrypted)
        QObject::connect(encrypted, &QSslSocket::encryptedBytesWritten, socket, endWhenSent, Qt::QueuedConnection);
    QTimer::singleShot(patience, socket, [socket] {
        socket->abort();
        socket->deleteLater();
    });
    socket->readAll();
    socket->flush();
    endWhenSent();
}

}  // namespace

SocketTransport::SocketTransport(RtmpAddress address, Security security)
    : _address(std::move(address)), _security(security)
{
}

SocketTransport::~SocketTransport()
{
    close();
}

void SocketTransport::open()
{
    const hosts::Address reached = hosts::reach({_address.host, _address.port});
    const auto port = static_cast<quint16>(reached.port);
    auto* encrypted = _security == Security::Tls ? std::make_unique<QSslSocket>().release() : nullptr;
    _socket = encrypted ? encrypted : std::make_unique<QTcpSocket>().release();

    // Queued calls may come when this transport has gone, and some errors show while the socket is still being asked.
    const auto guarded = [this](void (SocketTransport::*step)()) {
        return [call = Callback<void()>(this, step)] { UncaughtErrors::guard(call); };
    };
    QObject::connect(_socket, &QIODevice::readyRead, _socket, guarded(&SocketTransport::received));
    QObject::connect(_socket, &QAbstractSocket::errorOccurred, _socket, guarded(&SocketTransport::failed),
                     Qt::QueuedConnection);
    const auto opened = guarded(&SocketTransport::opened);
    if (encrypted) {
        QObject::connect(encrypted, &QSslSocket::encrypted, encrypted, opened, Qt::QueuedConnection);
        encrypted->connectToHostEncrypted(reached.host, port, _address.host);
    } else {
        QObject::connect(_socket, &QAbstractSocket::connected, _socket, opened, Qt::QueuedConnection);
        _socket->connectToHost(reached.host, port);
    }
}

void SocketTransport::send(const QByteArray& bytes)
{
    if (_socket)
        _socket->write(bytes);
}

void SocketTransport::close()
{
    Schedule::instance().cancel(std::exchange(_nextWatch, 0));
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
    if (!_socket)
        return 0;
    const auto* encrypted = qobject_cast<const QSslSocket*>(_socket.data());
    int heldBySystem = 0;
    ::ioctl(static_cast<int>(_socket->socketDescriptor()), SIOCOUTQ, &heldBySystem);
    return _socket->bytesToWrite() + (encrypted ? encrypted->encryptedBytesToWrite() : 0) + heldBySystem;
}

void SocketTransport::opened()
{
    if (!_socket || _socket->state() != QAbstractSocket::ConnectedState)
        return;
    _socket->setSocketOption(QAbstractSocket::LowDelayOption, 1);
    _peerWatch.emplace(static_cast<int>(_socket->socketDescriptor()));
    watch();
    onOpened();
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
        if (!_peerWatch->isGone(watchEveryMs))
            return watch();
        close();
        onVanished();
    });
}

}  // namespace aulivo
