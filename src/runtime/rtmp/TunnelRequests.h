#pragma once

#include <QNetworkProxy>

#include "runtime/rtmp/HttpAnswerReader.h"
#include "runtime/rtmp/Transport.h"

namespace aulivo {

/// Posts to a web server, one request at a time, over a connection of its own: it waits for no other tunnel's answers
/// and outlives the network's silences as any connection does. Web proxies get the requests themselves: many let no
/// other connections through.
class TunnelRequests final : public Object {
public:
    explicit TunnelRequests(RtmpAddress server);

    void post(const QString& path, const QByteArray& body);  ///< the outcome comes in a later turn
    void abort();                                            ///< no outcome follows

    Callback<void(const QByteArray& body)> onAnswer;
    Callback<void(const QString& reason)> onFailed;
    Callback<void()> onVanished;  ///< the server, before it has answered

private:
    [[nodiscard]] bool hasProxy() const { return _proxy.type() != QNetworkProxy::NoProxy; }
    void connect();
    void send();
    [[nodiscard]] QByteArray head() const;
    void received(const QByteArray& bytes);
    void lost(const QString& reason);
    void vanished();
    bool readAnswer(bool hasConnectionEnded);  ///< false: it is not whole yet
    void fail(const QString& reason);

    RtmpAddress _server;
    QNetworkProxy _proxy;
    bool _showsPassword = false;             // to the proxy, once it has asked
    std::shared_ptr<Transport> _connection;  // none before the first request and where the server ends it
    QString _path;                           // of the present request
    QByteArray _body;
    HttpAnswerReader _answer;
    bool _isWaiting = false;
};

}  // namespace aulivo
