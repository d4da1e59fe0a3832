#include "runtime/network/Proxies.h"

#include <QUrl>
#include <algorithm>

namespace aulivo::proxies {
namespace {

/// The settings may name several; Qt takes the first that can do it, too.
QNetworkProxy firstThatCan(QNetworkProxy::Capability capability, const QNetworkProxyQuery& query)
{
    const auto proxies = QNetworkProxyFactory::proxyForQuery(query);
    const auto found = std::ranges::find_if(proxies, [&](const QNetworkProxy& proxy) {
        return proxy.type() == QNetworkProxy::NoProxy || proxy.capabilities().testFlag(capability);
    });
    return found == proxies.end() ? QNetworkProxy(QNetworkProxy::NoProxy) : *found;
}

}  // namespace

QNetworkProxy forConnection(const hosts::Address& server)
{
    return firstThatCan(QNetworkProxy::TunnelingCapability, QNetworkProxyQuery(server.host, server.port));
}

QNetworkProxy forRequests(const hosts::Address& server)
{
    QUrl url;
    url.setScheme(QStringLiteral("http"));
    url.setHost(server.host);
    url.setPort(server.port);
    return firstThatCan(QNetworkProxy::CachingCapability, QNetworkProxyQuery(url));
}

}  // namespace aulivo::proxies
