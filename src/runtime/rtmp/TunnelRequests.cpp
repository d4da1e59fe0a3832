#include "runtime/rtmp/TunnelRequests.h"

#include "runtime/network/Proxies.h"
#include "runtime/object/Error.h"
#include "runtime/time/Clock.h"

namespace aulivo {

TunnelRequests::TunnelRequests(RtmpAddress server)
    : _server(std::move(server)), _proxy(proxies::forRequests(hosts::reach({_server.host, _server.port})))
{
}

std::shared_ptr<TunnelRequests> TunnelRequests::another() const
{
    auto other = make<TunnelRequests>(_server);
    other->_proxy = _proxy;
    other->_showsPassword = _showsPassword;
    other->_machine = _machine;
    other->_idleLimit = _idleLimit;
    return other;
}

void TunnelRequests::open()
{
    using enum SocketTransport::Security;
    const RtmpAddress proxy{.host = _proxy.hostName(), .port = _proxy.port()};
    const RtmpAddress server{.host = _machine.isEmpty() ? _server.host : _machine, .port = _server.port};
    _connection = hasProxy() ? make<SocketTransport>(proxy, None, SocketTransport::Proxy::None)
                             : make<SocketTransport>(server, None);
    _connection->onOpened = {this, &TunnelRequests::opened};
    _connection->onBytes = {this, &TunnelRequests::received};
    _connection->onLost = {this, &TunnelRequests::lost};
    _connection->onVanished = {this, &TunnelRequests::vanished};
    _connection->open();
    _answer = {};
}

void TunnelRequests::opened()
{
    _postedAtMs = clock::now();  // it goes out only now
    if (!hasProxy())
        _machine = _connection->machine();
}

void TunnelRequests::post(const QString& path, const QByteArray& body)
{
    // Nobody could tell whether a request has been read that crosses word of its connection's end.
    const double now = clock::now();
    const double idleMs = now - std::exchange(_postedAtMs, now);
    if (_connection && !_idleLimit->isSurelyOpenAfter(idleMs))
        _idleLimit->leave(std::exchange(_connection, nullptr));
    _path = path;
    _body = body;
    _rest.clear();
    _failure.reset();
    _wasAnswered = true;
    _isWaiting = true;
    send();
}

void TunnelRequests::send()
{
    if (!_connection)
        open();
    _connection->send(head() + _body);
}

QByteArray TunnelRequests::take()
{
    constexpr int ok = 200;
    return _isWaiting && _answer.status() == ok ? _answer.takeBegun() : std::exchange(_rest, {});
}

QByteArray TunnelRequests::head() const
{
    const QString host = _server.host.contains(u':') ? u'[' + _server.host + u']' : _server.host;
    const QString place = host + u':' + QString::number(_server.port);
    QString head =
        u"POST %1/%2 HTTP/1.1\r\n"
        "Host: %3\r\n"
        "Content-Type: application/x-fcs\r\n"
        "Content-Length: %4\r\n"
        "Cache-Control: no-cache\r\n"_s.arg(hasProxy() ? u"http://"_s + place : QString(), _path, place,
                                            QString::number(_body.size()));
    if (_showsPassword) {
        const QByteArray login = (_proxy.user() + u':' + _proxy.password()).toUtf8().toBase64();
        head += u"Proxy-Authorization: Basic %1\r\n"_s.arg(QString::fromLatin1(login));
    }
    return (head + u"\r\n"_s).toLatin1();
}

void TunnelRequests::abort()
{
    _isWaiting = false;
    disconnect();
}

void TunnelRequests::disconnect()
{
    _connection.reset();
}

void TunnelRequests::received(const QByteArray& bytes)
{
    if (!_isWaiting)
        return;
    _idleLimit->answered(_postedAtMs);
    _answer.feed(bytes);
    if (!readAnswer(false))
        onNews();
}

void TunnelRequests::lost(const QString& reason)
{
    disconnect();
    if (!_isWaiting || readAnswer(true))
        return;
    _wasAnswered = false;
    fail(reason);
}

void TunnelRequests::vanished()
{
    const bool wasWaiting = _isWaiting;
    abort();
    if (wasWaiting)
        onVanished();
}

bool TunnelRequests::readAnswer(bool hasConnectionEnded)
{
    constexpr int ok = 200;
    std::optional<HttpAnswerReader::Answer> answer;
    try {
        answer = _answer.take(hasConnectionEnded);
    } catch (const Error& error) {
        fail(error.message());
        return true;
    }
    if (!answer)
        return false;
    if (answer->isLast)
        disconnect();
    if (answer->takesProxyPassword && !_proxy.user().isEmpty() && !std::exchange(_showsPassword, true)) {
        send();
        return true;
    }
    if (answer->status == ok) {
        _isWaiting = false;
        _rest = answer->body;
        onNews();
    } else {
        fail(u"HTTP status %1"_s.arg(answer->status));
    }
    return true;
}

void TunnelRequests::fail(const QString& reason)
{
    abort();
    _failure = reason;
    onNews();
}

}  // namespace aulivo
