#include "runtime/http/RacingProxy.h"

#include <gtest/gtest.h>
#include <sys/resource.h>

#include <QTcpSocket>

#include "service/net/Listener.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

TEST(RacingProxy, letsNobodyElseThrough)
{
    int connections = 0;
    const service::Listener server(0, [&](const auto&) { ++connections; });
    RacingProxy proxy;
    const QNetworkProxy place = proxy.queryProxy(QNetworkProxyQuery(QUrl("http://127.0.0.1"))).constFirst();
    const QByteArray request = u"CONNECT 127.0.0.1:%1 HTTP/1.1\r\n"_s.arg(server.port()).toLatin1();
    const auto answerTo = [&](const QByteArray& headers) {
        QTcpSocket client;
        client.connectToHost(place.hostName(), place.port());
        client.write(request + headers + "\r\n");
        EXPECT_TRUE(testing::waitFor([&] { return client.canReadLine(); }));
        return client.readLine();
    };
    EXPECT_EQ(answerTo({}), "HTTP/1.1 403 Forbidden\r\n");
    EXPECT_EQ(connections, 0);
    EXPECT_EQ(answerTo("Password: " + place.rawHeader("Password") + "\r\n"), "HTTP/1.1 200 OK\r\n");
    EXPECT_EQ(connections, 1);
}

TEST(RacingProxy, isInNobodysWayWhereItCannotListen)
{
    rlimit files{};
    ASSERT_EQ(::getrlimit(RLIMIT_NOFILE, &files), 0);
    const rlimit none{0, files.rlim_max};
    ASSERT_EQ(::setrlimit(RLIMIT_NOFILE, &none), 0);
    RacingProxy proxy;
    ASSERT_EQ(::setrlimit(RLIMIT_NOFILE, &files), 0);
    const QNetworkProxyQuery query(QUrl("http://seminar.test"));
    EXPECT_EQ(proxy.queryProxy(query).constFirst().type(), QNetworkProxy::NoProxy);
}

}  // namespace
}  // namespace aulivo
