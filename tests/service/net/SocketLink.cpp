/*
 * Moves a link's bytes through a TCP socket, either directly or over a shared line that takes
 * time. On such a line, upward bytes go from the socket into packets and reach _arrived on
 * delivery, while downward ones collect in _leaving and reach the socket on delivery. sendUp() and
 * sendDown() hand the line a function that yields the next packet, or an empty one when there is
 * nothing to send. Each direction skips its packets while it is free, and both are when the line
 * is gone. Packets share ownership of the link, so it outlives those under way.
 */
#include "service/net/SocketLink.h"

#include "runtime/object/UncaughtErrors.h"
#include "service/net/TestCertificate.h"
#include "service/net/setSocketOption.h"

namespace aulivo::service {
namespace {

constexpr char tlsHandshake = 0x16;
constexpr qint64 mostInPacket = 1460;
constexpr qint64 packetWithoutContent = 40;
// Limits the socket's buffer and what nextUp() lets pile up in _arrived. It is checked before a
// packet is taken, so _arrived can exceed it: at 4095 bytes, another 1460 may follow.
constexpr qint64 mostUnread = 4096;

}  // namespace

SocketLink::SocketLink(qintptr descriptor, std::weak_ptr<SharedLine> line)
    : _line(std::move(line)), _socket(std::make_unique<QSslSocket>().release())
{
    _socket->setSocketDescriptor(descriptor);
    _socket->setSocketOption(QAbstractSocket::LowDelayOption, 1);
}

SocketLink::~SocketLink()
{
    // Must come first: abort() would otherwise emit disconnected, and its handler would share a
    // link that is already being destroyed.
    _socket->disconnect();
    _socket->flush();
    _socket->abort();
    _socket->deleteLater();
}

void SocketLink::initialize()
{
    Link::initialize();
    QObject::connect(_socket, &QIODevice::readyRead, _socket,
                     [this] { UncaughtErrors::guard([this] { readyRead(); }); });
    QObject::connect(_socket, &QAbstractSocket::disconnected, _socket, [this] {
        // Holds the link until the handler is done, even if lost() makes its owner let go of it.
        const auto self = share(this);
        UncaughtErrors::guard([this] { clientLeft(); });
    });
    if (!isUpFree())
        greet();
}

void SocketLink::dropPackets(bool dropped)
{
    service::dropPackets(_socket->socketDescriptor(), dropped);
}

QByteArray SocketLink::read(qint64 most)
{
    // What came over the line is older than what the socket still holds, so it goes first. With
    // 300 bytes here and 1000 wanted, a free line adds up to 700 from the socket. Otherwise the
    // room just made lets nextUp() take more.
    QByteArray bytes = _arrived.left(most);
    _arrived.remove(0, bytes.size());
    if (isUpFree())
        bytes += _socket->read(std::min(most - bytes.size(), _socket->bytesAvailable()));
    else
        sendUp();
    return bytes;
}

void SocketLink::write(const QByteArray& bytes)
{
    if (isDownFree()) {
        _socket->write(bytes);
        return;
    }
    _leaving += bytes;
    sendDown();
}

void SocketLink::finish()
{
    if (isDownFree()) {
        _socket->disconnectFromHost();
        return;
    }
    // nextDown() gets to this only when _leaving is empty, so the client has all bytes before the
    // connection closes.
    _afterwards = [this] { _socket->disconnectFromHost(); };
    sendDown();
}

void SocketLink::abort()
{
    if (isDownFree()) {
        _socket->abort();
        return;
    }
    _leaving.clear();
    // The link counts as lost at once, but the client learns of it only when this packet has
    // crossed the line.
    _afterwards = [this] { _socket->abort(); };
    sendDown();
    lost();
}

/// The rest waits in the system, and soon at the client, who notices it.
void SocketLink::limitReading(bool limited)
{
    _isReadingLimited = limited;
    // To Qt, 0 means a buffer without limit. A line that takes time needs the limit at all times,
    // or the socket would take in everything ahead of the line.
    _socket->setReadBufferSize(limited || !isUpFree() ? mostUnread : 0);
}

void SocketLink::readyRead()
{
    // Only the first bytes decide. peek() leaves them in place, as the TLS handshake needs them
    // whole.
    if (!std::exchange(_greeted, true) && _socket->peek(1).startsWith(tlsHandshake)) {
        startEncryption();
        return;
    }
    limitReading(_isReadingLimited);
    if (isUpFree())
        bytesArrived();
    else
        sendUp();
}

void SocketLink::startEncryption()
{
    const auto certificate = TestCertificate::instance();
    _socket->setPeerVerifyMode(QSslSocket::VerifyNone);
    _socket->setLocalCertificate(certificate->certificate());
    _socket->setPrivateKey(certificate->key());
    _socket->startServerEncryption();
}

void SocketLink::clientLeft()
{
    _hasClientLeft = true;
    if (isUpFree())
        lost();
    else
        sendUp();
}

// The line

bool SocketLink::isUpFree() const
{
    const auto line = _line.lock();
    return !line || line->up.isFree();
}

bool SocketLink::isDownFree() const
{
    const auto line = _line.lock();
    return !line || line->down.isFree();
}

/// The systems have connected already; on a real line, that alone goes there and back.
void SocketLink::greet()
{
    _isReached = false;
    // There is a line here: initialize() has just seen isUpFree() return false, which takes one.
    _line.lock()->up.send({packetWithoutContent, [self = share(this)] {
                               const auto answer = [self] {
                                   self->_isReached = true;
                                   self->sendUp();
                               };
                               if (const auto line = self->_line.lock())
                                   line->down.send({packetWithoutContent, answer});
                           }});
}

void SocketLink::sendUp()
{
    if (const auto line = _line.lock())
        line->up.giveTurns(this, [self = share(this)] { return self->nextUp(); });
}

void SocketLink::sendDown()
{
    if (const auto line = _line.lock())
        line->down.giveTurns(this, [self = share(this)] { return self->nextDown(); });
}

OneWay::Packet SocketLink::nextUp()
{
    // Nothing goes up before the greeting is answered. Once the client has left, the limit no
    // longer holds, so that the remains can drain.
    if (!_isReached || (_arrived.size() >= mostUnread && !_hasClientLeft))
        return {};
    const auto bytes = _socket->read(std::min(mostInPacket, _socket->bytesAvailable()));
    if (!bytes.isEmpty())
        return {bytes.size(), [self = share(this), bytes] {
                    self->_arrived += bytes;
                    self->bytesArrived();
                }};
    // Reached only when the socket is empty, so the loss is reported after the last bytes. The
    // exchange makes it happen once.
    if (!std::exchange(_hasClientLeft, false))
        return {};
    return {packetWithoutContent, [self = share(this)] {
                self->_leaving.clear();
                self->lost();
            }};
}

OneWay::Packet SocketLink::nextDown()
{
    const auto bytes = _leaving.left(mostInPacket);
    _leaving.remove(0, bytes.size());
    if (!bytes.isEmpty())
        return {bytes.size(), [self = share(this), bytes] {
                    if (self->_socket->isValid())  // else nobody is there any more
                        self->_socket->write(bytes);
                }};
    if (!_afterwards)
        return {};
    // Emptied as it is taken, so a further turn finds nothing and the end comes only once.
    return {packetWithoutContent, [self = share(this), end = std::exchange(_afterwards, {})] { end(); }};
}

}  // namespace aulivo::service
