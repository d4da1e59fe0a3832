#include "runtime/rtmp/TunnelRequests.h"

#include "runtime/object/Error.h"
#include "runtime/rtmp/SocketTransport.h"

namespace aulivo {
namespace {

QByteArray headOf(const RtmpAddress& server, const QString& path, qsizetype bodySize)
{
    const QString host = server.host.contains(u':') ? u'[' + server.host + u']' : server.host;
    return u"POST /%1 HTTP/1.1\r\n"
           "Host: %2:%3\r\n"
           "Content-Type: application/x-fcs\r\n"
           "Content-Length: %4\r\n"
           "Cache-Control: no-cache\r\n"
           "\r\n"_s.arg(path, host)
               .arg(server.port)
               .arg(bodySize)
               .toLatin1();
}

}  // namespace

void TunnelRequests::post(const QString& path, const QByteArray& body)
{
    if (!_connection) {
        _connection = make<SocketTransport>(_server, SocketTransport::Security::None);
        _connection->onBytes = {this, &TunnelRequests::received};
        _connection->onLost = {this, &TunnelRequests::lost};
        _connection->onVanished = {this, &TunnelRequests::vanished};
        _connection->open();
        _answer = {};
    }
    _isWaiting = true;
    _connection->send(headOf(_server, path, body.size()) + body);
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
