#include "runtime/rtmp/TunnelRequests.h"

#include "runtime/network/Proxies.h"
#include "runtime/object/Error.h"
#include "runtime/rtmp/SocketTransport.h"

namespace aulivo {

TunnelRequests::TunnelRequests(RtmpAddress server)
    : _server(std::move(server)), _proxy(proxies::forRequests(hosts::reach({_server.host, _server.port})))
{
}

void TunnelRequests::post(const QString& path, const QByteArray& body)
{
    _path = path;
    _body = body;
    _isWaiting = true;
    send();
}

void TunnelRequests::send()
{
    if (!_connection)
        connect();
    _connection->send(head() + _body);
}

void TunnelRequests::connect()
{
    using enum SocketTransport::Security;
    const RtmpAddress proxy{.host = _proxy.hostName(), .port = _proxy.port()};
    _connection = hasProxy() ? make<SocketTransport>(proxy, None, SocketTransport::Proxy::None)
                             : make<SocketTransport>(_server, None);
    _connection->onBytes = {this, &TunnelRequests::received};
    _connection->onLost = {this, &TunnelRequests::lost};
    _connection->onVanished = {this, &TunnelRequests::vanished};
    _connection->open();
    _answer = {};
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
    _connection.reset();
}

void TunnelRequests::received(const QByteArray& bytes)
{
    if (!_isWaiting)
        return;
    _answer.feed(bytes);
    readAnswer(false);
}

void TunnelRequests::lost(const QString& reason)
{
    _connection.reset();
    if (_isWaiting && !readAnswer(true))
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
        _connection.reset();
    if (answer->takesProxyPassword && !_proxy.user().isEmpty() && !std::exchange(_showsPassword, true)) {
        send();
        return true;
    }
    if (answer->status == ok) {
        _isWaiting = false;
        onAnswer(answer->body);
    } else {
        fail(u"HTTP status %1"_s.arg(answer->status));
    }
    return true;
}

void TunnelRequests::fail(const QString& reason)
{
    abort();
    onFailed(reason);
}

}  // namespace aulivo
