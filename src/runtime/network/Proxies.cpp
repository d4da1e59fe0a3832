#include "runtime/network/Proxies.h"

#include <QDebug>
#include <QUrl>
#include <algorithm>
#include <chrono>
#include <future>
#include <thread>

namespace aulivo::proxies {
namespace {

/// The settings may name several; Qt takes the first that can do it, too.
QNetworkProxy firstThatCan(QNetworkProxy::Capability capability, const QNetworkProxyQuery& query)
{
    const auto proxies = askSettings(query);
    const auto found = std::ranges::find_if(proxies, [&](const QNetworkProxy& proxy) {
        return proxy.type() == QNetworkProxy::NoProxy || proxy.capabilities().testFlag(capability);
    });
    return found == proxies.end() ? QNetworkProxy(QNetworkProxy::NoProxy) : *found;
}

}  // namespace

QList<QNetworkProxy> askSettings(const QNetworkProxyQuery& query)
{
    using namespace std::chrono_literals;
    using Proxies = QList<QNetworkProxy>;
    static std::future<Proxies> answer;  // of a thread that may never end
    const auto comesWithin = [](auto time) { return answer.wait_for(time) == std::future_status::ready; };
    if (!answer.valid() || comesWithin(0s)) {
        std::packaged_task<Proxies()> question([query] { return QNetworkProxyFactory::proxyForQuery(query); });
        answer = question.get_future();
        std::thread(std::move(question)).detach();
        if (comesWithin(2s))
            return answer.get();
        qWarning("[proxies] The settings can't be read for now. Connections are made without a proxy.");
    }
    return {QNetworkProxy::NoProxy};
}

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
