#include "runtime/network/Proxies.h"

#include <QDebug>
#include <QUrl>
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <future>
#include <map>
#include <thread>

#include "runtime/object/Singletons.h"
#include "runtime/time/Clock.h"

namespace aulivo::proxies {
namespace {

using namespace std::chrono_literals;
using Proxies = QList<QNetworkProxy>;

constexpr auto usualPatience = 2000ms;  // pictures stand still meanwhile
constexpr auto lostPatience = 200ms;    // settings that can't be read are often read anew, as long each time
constexpr auto firstPatience = 500ms;   // and then nothing stands still any more
constexpr double firstAnswerMs = 8000;
constexpr double hangingMs = 15'000;

std::future<Proxies> answer;  // of a thread that may never end
QString askedAbout;
double askedAt = 0;

struct Known {
    std::map<QString, Proxies> told;  // of servers
    Proxies toldLast;                 // none: nothing yet
    std::chrono::milliseconds patience = usualPatience;
};

Known& known()
{
    return *Singletons::get<Known>([] { return std::make_shared<Known>(); });
}

bool isAwaited()
{
    return answer.valid() && answer.wait_for(0s) != std::future_status::ready;
}

void ask(const QNetworkProxyQuery& query)
{
    std::packaged_task<Proxies()> question([query] { return QNetworkProxyFactory::proxyForQuery(query); });
    answer = question.get_future();
    askedAbout = query.peerHostName();
    askedAt = clock::now();
    std::thread(std::move(question)).detach();
}

/// Also one that comes too late for its question.
Proxies takeAnswer()
{
    known().toldLast = answer.get();
    return known().told[askedAbout] = known().toldLast;
}

/// While they are silent, what they told before counts, if only of another server: mostly one proxy leads to all.
Proxies recall(const QNetworkProxyQuery& query)
{
    auto& [told, toldLast, patience] = known();
    if (clock::now() > askedAt + hangingMs) {  // this may be another network by now
        told.clear();
        toldLast.clear();
    }
    if (const auto found = told.find(query.peerHostName()); found != told.end())
        return found->second;
    return toldLast.isEmpty() ? Proxies{QNetworkProxy::NoProxy} : toldLast;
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
    if (isAwaited())
        return recall(query);
    if (answer.valid())
        takeAnswer();
    ask(query);
    const bool hasCome = answer.wait_for(known().patience) == std::future_status::ready;
    known().patience = hasCome ? usualPatience : lostPatience;
    if (hasCome)
        return takeAnswer();
    qWarning("[proxies] The settings can't be read for now. Connections are made by what they told before.");
    return recall(query);
}

bool awaitFirstAnswer(const QNetworkProxyQuery& query)
{
    if (!known().toldLast.isEmpty())
        return false;
    const bool isAsked = answer.valid();
    if (!isAsked)
        ask(query);
    if (answer.wait_for(isAsked ? 0ms : firstPatience) == std::future_status::ready)
        return false;
    if (!isAsked)
        qWarning("[proxies] The settings are slow to tell. The first requests wait for them, for seconds at most.");
    known().patience = lostPatience;
    return clock::now() < askedAt + firstAnswerMs;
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
