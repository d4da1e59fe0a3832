#include "runtime/network/Proxies.h"

#include <QDebug>
#include <QUrl>
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <future>
#include <thread>

namespace aulivo::proxies {
namespace {

using Proxies = QList<QNetworkProxy>;
std::future<Proxies> answer;  // of a thread that may never end

bool isAwaited()
{
    return answer.valid() && answer.wait_for(std::chrono::seconds(0)) != std::future_status::ready;
}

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
    static auto patience = 2000ms;  // pictures stand still meanwhile
    if (!isAwaited()) {
        std::packaged_task<Proxies()> question([query] { return QNetworkProxyFactory::proxyForQuery(query); });
        answer = question.get_future();
        std::thread(std::move(question)).detach();
        const bool hasCome = answer.wait_for(patience) == std::future_status::ready;
        patience = hasCome ? 2000ms : 200ms;  // settings that can't be read are often read anew, as long each time
        if (hasCome)
            return answer.get();
        qWarning("[proxies] The settings can't be read for now. Connections are made without a proxy.");
    }
    return {QNetworkProxy::NoProxy};
}

void endWithoutAnswer(int exitCode)
{
    if (!isAwaited())
        return;
    std::fflush(nullptr);
    std::_Exit(exitCode);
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
