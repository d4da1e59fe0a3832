#include "service/net/SlowLine.h"

namespace aulivo::service {
namespace {

constexpr double pumpMs = 10;
constexpr qint64 mostUnderway = 32 * 1024;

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
    _server.setReadBufferSize(mostUnderway);
    _server.connectToHost(QHostAddress::LocalHost, _serverPort);
    client->onBytes = [this](const QByteArray& bytes) { _server.write(bytes); };
    client->onClosed = [this] { _server.disconnectFromHost(); };
}

void SlowLine::carry()
{
    const double now = Schedule::instance().now();
    const double passedMs = now < _stalledUntilMs ? 0 : now - _carriedAtMs;
    _carriedAtMs = now;
    const double share = _bytesPerSecond * passedMs / 1000;
    _mayCarry = std::min(_mayCarry + share, static_cast<double>(mostUnderway));
    const auto bytes = _server.isOpen() ? _server.read(static_cast<qint64>(_mayCarry)) : QByteArray();
    _mayCarry -= static_cast<double>(bytes.size());
    if (_client)
        _client->send(bytes);
    if (_client && _server.state() == QAbstractSocket::UnconnectedState && _server.bytesAvailable() == 0)
        _client->close();
    _next = Schedule::instance().after(pumpMs, [this] { carry(); });
}

}  // namespace aulivo::service
