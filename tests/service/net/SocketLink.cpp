#include "service/net/SocketLink.h"

#include "runtime/object/UncaughtErrors.h"
#include "service/net/TestCertificate.h"
#include "service/net/setSocketOption.h"

namespace aulivo::service {
namespace {

constexpr char tlsHandshake = 0x16;

}  // namespace

SocketLink::SocketLink(qintptr descriptor) : _socket(std::make_unique<QSslSocket>().release())
{
    _socket->setSocketDescriptor(descriptor);
    _socket->setSocketOption(QAbstractSocket::LowDelayOption, 1);
}

SocketLink::~SocketLink()
{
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
        const auto self = share(this);
        UncaughtErrors::guard([this] { lost(); });
    });
}

void SocketLink::dropPackets(bool dropped)
{
    service::dropPackets(_socket->socketDescriptor(), dropped);
}

/// The rest waits in the system, and soon at the client, who notices it.
void SocketLink::limitReading(bool limited)
{
    constexpr int most = 4096;
    _socket->setReadBufferSize(limited ? most : 0);
}

void SocketLink::readyRead()
{
    if (!std::exchange(_greeted, true) && _socket->peek(1).startsWith(tlsHandshake))
        startEncryption();
    else
        bytesArrived();
}

void SocketLink::startEncryption()
{
    const auto certificate = TestCertificate::instance();
    _socket->setPeerVerifyMode(QSslSocket::VerifyNone);
    _socket->setLocalCertificate(certificate->certificate());
    _socket->setPrivateKey(certificate->key());
    _socket->startServerEncryption();
}

}  // namespace aulivo::service
