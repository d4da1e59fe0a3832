/*
 * Relays between a client link and a server on this machine. Towards the client, carry reads every
 * 10 ms what the speed permits; the other way bytes are delayed but not paced. Both ways go
 * through later, which adds the delay.
 */
#include "service/net/SlowLine.h"

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>

namespace aulivo::service {
namespace {

constexpr double pumpMs = 10;
constexpr qint64 mostUnderway = 32 * 1024;

/// Those on this machine itself are huge: servers would wait for room for a whole one.
void shortenPackets(QTcpSocket& socket)
{
    constexpr int usualBytes = 1460;
    ::setsockopt(static_cast<int>(socket.socketDescriptor()), IPPROTO_TCP, TCP_MAXSEG, &usualBytes, sizeof usualBytes);
}

}  // namespace

void SlowLine::initialize()
{
    Object::initialize();
    _carriedAtMs = Schedule::instance().now();
    carry();
}

SlowLine::~SlowLine()
{
    Schedule::instance().cancel(_next);
    _server.disconnect();
}

void SlowLine::connect(const std::shared_ptr<Link>& client)
{
    _client = client;
    _server.abort();
    _server.bind(QHostAddress::LocalHost);  // only now there is a socket that can be told how much to hold
    _server.setSocketOption(QAbstractSocket::ReceiveBufferSizeSocketOption, mostUnderway);
    // Small buffers on both levels let the server feel the slow line, where the system would
    // otherwise take in far more.
    _server.setReadBufferSize(mostUnderway);
    // Before connecting, because TCP settles the packet size in the handshake.
    shortenPackets(_server);
    _server.connectToHost(QHostAddress::LocalHost, _serverPort);
    client->onBytes = Callback<void(const QByteArray&)>(
        this, [this](const QByteArray& bytes) { later([this, bytes] { _server.write(bytes); }); });
    client->onClosed = Callback<void()>(this, [this] { _server.disconnectFromHost(); });
}

void SlowLine::later(std::function<void()> arrive)
{
    Schedule::instance().after(_oneWayMs, Callback<void()>(this, std::move(arrive)));
}

void SlowLine::carry()
{
    const double now = Schedule::instance().now();
    // Time during a stall earns nothing and isn't made up for afterwards.
    const double passedMs = now < _stalledUntilMs ? 0 : now - _carriedAtMs;
    _carriedAtMs = now;
    const double share = _bytesPerSecond * passedMs / 1000;
    _mayCarry = std::min(_mayCarry + share, static_cast<double>(mostUnderway));
    const auto bytes = _server.isOpen() ? _server.read(static_cast<qint64>(_mayCarry)) : QByteArray();
    // Only whole bytes are taken off, so fractions add up: 150 bytes per second give 1.5 in 10 ms,
    // of which 0.5 stays.
    _mayCarry -= static_cast<double>(bytes.size());
    const bool hasEnded = _server.state() == QAbstractSocket::UnconnectedState && _server.bytesAvailable() == 0;
    // The copied pointer brings the bytes to the client they were read for, even if connect has
    // set another meanwhile.
    if (_client && (!bytes.isEmpty() || hasEnded))
        later([client = _client, bytes, hasEnded] {
            client->send(bytes);
            if (hasEnded)
                client->close();
        });
    _next = Schedule::instance().after(pumpMs, [this] { carry(); });
}

}  // namespace aulivo::service
