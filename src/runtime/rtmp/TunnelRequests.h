#pragma once

#include <QNetworkProxy>

#include "runtime/rtmp/HttpAnswerReader.h"
#include "runtime/rtmp/IdleLimit.h"

namespace aulivo {

/// Posts to a web server, one request at a time, over a connection of its own: it waits for no other tunnel's answers
/// and outlives the network's silences as any connection does. Web proxies get the requests themselves: many let no
/// other connections through.
class TunnelRequests final : public Object {
public:
    explicit TunnelRequests(RtmpAddress server);
    /// To the same machine.
    [[nodiscard]] std::shared_ptr<TunnelRequests> another() const;

    void post(const QString& path, const QByteArray& body);  ///< the outcome comes in a later turn
    void abort();                                            ///< no outcome follows

    // The answer, as it comes
    [[nodiscard]] bool isWaiting() const { return _isWaiting; }                        ///< for all or the rest of it
    [[nodiscard]] bool hasBegun() const { return !_isWaiting || _answer.hasBegun(); }  ///< the request has arrived
    [[nodiscard]] bool isWellUnderWay() const { return !_isWaiting || _answer.isWellUnderWay(); }
    [[nodiscard]] QByteArray take();                                                  ///< what has come of it since
    [[nodiscard]] const std::optional<QString>& failure() const { return _failure; }  ///< there is no answer
    [[nodiscard]] bool wasAnswered() const { return _wasAnswered; }  ///< the failure is what was said, not a broken way

    [[nodiscard]] std::uint32_t packetsHeldBack() const { return _connection ? _connection->packetsHeldBack() : 0; }

    Callback<void()> onNews;      ///< of any of these
    Callback<void()> onVanished;  ///< the server, before it has answered

private:
    [[nodiscard]] bool hasProxy() const { return _proxy.type() != QNetworkProxy::NoProxy; }
    void open();
    void opened();
    void send();
    [[nodiscard]] QByteArray head() const;
    void received(const QByteArray& bytes);
    void lost(const QString& reason);
    void vanished();
    bool readAnswer(bool hasConnectionEnded);  ///< false: it is not whole yet
    void disconnect();
    void fail(const QString& reason);

    RtmpAddress _server;
    QNetworkProxy _proxy;
    bool _showsPassword = false;                   // to the proxy, once it has asked
    QString _machine;                              // where the server has several: the one that knows the tunnel
    std::shared_ptr<SocketTransport> _connection;  // none before the first request and where the server ends it
    std::shared_ptr<IdleLimit> _idleLimit = make<IdleLimit>();
    double _postedAtMs = 0;
    QString _path;  // of the present request
    QByteArray _body;
    HttpAnswerReader _answer;
    QByteArray _rest;  // of the last answer
    std::optional<QString> _failure;
    bool _wasAnswered = true;
    bool _isWaiting = false;
};

}  // namespace aulivo
