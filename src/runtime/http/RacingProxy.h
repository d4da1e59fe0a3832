#pragma once

#include <QNetworkProxyFactory>
#include <QTcpServer>

namespace aulivo {

/// By itself, Qt's HTTP tries a server's addresses one after the other, for half a minute each. So it connects through
/// this proxy, which lets them race. It serves this process alone, and only where the user's settings name no other.
class RacingProxy final : public QNetworkProxyFactory {
public:
    RacingProxy();

    void connectAnew();  ///< further requests don't use the connections that there are
    QList<QNetworkProxy> queryProxy(const QNetworkProxyQuery& query) override;

private:
    void letIn();

    QByteArray _password;
    int _strangers = 0;
    QTcpServer _server;
    QNetworkProxy _self;
};

}  // namespace aulivo
