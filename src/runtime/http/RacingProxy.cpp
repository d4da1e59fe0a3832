#include "runtime/http/RacingProxy.h"

#include <QTcpSocket>
#include <QUuid>
#include <algorithm>

#include "runtime/http/ProxyTunnel.h"
#include "runtime/network/Proxies.h"

namespace aulivo {
namespace {

constexpr int mostStrangers = 100;
constexpr double patienceMs = 10'000;  // with all strangers together
constexpr int mostWaiting = 4000;      // with the system, before they are let in

}  // namespace

RacingProxy::RacingProxy() : _password(QUuid::createUuid().toByteArray())
{
    QObject::connect(&_server, &QTcpServer::newConnection, &_server, [this] { letIn(); });
    _server.setListenBacklogSize(mostWaiting);
    _server.listen(QHostAddress::LocalHost);
    _self = QNetworkProxy(QNetworkProxy::HttpProxy, _server.serverAddress().toString(), _server.serverPort());
    _self.setCapabilities(QNetworkProxy::TunnelingCapability | QNetworkProxy::HostNameLookupCapability);
    _self.setRawHeader("Password", _password);
}

/// Anybody on this machine can connect, and each connection takes a file. So there are few strangers at a time, and the
/// more there are, the sooner each has to say the password.
void RacingProxy::letIn()
{
    while (_strangers < mostStrangers && _server.hasPendingConnections()) {
        QTcpSocket& client = *_server.nextPendingConnection();
        if (client.state() != QAbstractSocket::ConnectedState) {  // it has left while it waited, and won't say so again
            client.deleteLater();
            continue;
        }
        ++_strangers;
        const std::shared_ptr<void> place(this, [this](void*) {
            --_strangers;
            QMetaObject::invokeMethod(&_server, [this] { letIn(); }, Qt::QueuedConnection);
        });
        std::make_unique<ProxyTunnel>(client, _password, place, patienceMs / _strangers).release();  // the client's now
    }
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
