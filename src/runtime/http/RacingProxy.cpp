#include "runtime/http/RacingProxy.h"

#include <QTcpSocket>
#include <QUuid>
#include <algorithm>

#include "runtime/http/ProxyTunnel.h"
#include "runtime/network/Proxies.h"

namespace aulivo {

RacingProxy::RacingProxy()
{
    const QByteArray password = QUuid::createUuid().toByteArray();
    QObject::connect(&_server, &QTcpServer::newConnection, &_server, [this, password] {
        while (QTcpSocket* client = _server.nextPendingConnection())
            std::make_unique<ProxyTunnel>(*client, password).release();  // becomes the client's
    });
    _server.listen(QHostAddress::LocalHost);
    _self = QNetworkProxy(QNetworkProxy::HttpProxy, _server.serverAddress().toString(), _server.serverPort());
    _self.setCapabilities(QNetworkProxy::TunnelingCapability | QNetworkProxy::HostNameLookupCapability);
    _self.setRawHeader("Password", password);
}

void RacingProxy::connectAnew()
{
    _self.setUser(QUuid::createUuid().toString());  // Qt shares no connections between a proxy's users
}

QList<QNetworkProxy> RacingProxy::queryProxy(const QNetworkProxyQuery& query)
{
    QList<QNetworkProxy> proxies = proxies::askSettings(query);
    if (!_server.isListening())  // the system didn't let it
        return proxies;
    // Qt doesn't ask this proxy for IPv6 addresses. There is only one in such a URL, anyway.
    if (QHostAddress(query.peerHostName()).protocol() == QAbstractSocket::IPv6Protocol)
        return proxies;
    const auto isNone = [](const QNetworkProxy& proxy) { return proxy.type() == QNetworkProxy::NoProxy; };
    std::ranges::replace_if(proxies, isNone, _self);
    return proxies;
}

}  // namespace aulivo
