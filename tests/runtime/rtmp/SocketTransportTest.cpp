/*
 * Checks over real loopback sockets that a transport closed right after its last send still
 * delivers those bytes and then lets go of the line. In one test the server keeps sending after
 * the close and measures how long that is accepted. In the other the test plays the proxy itself
 * and counts what arrives through it. Both call close() directly after send(), with no events
 * handled in between, so whatever is still unsent has to outlive the call.
 */
#include "runtime/rtmp/SocketTransport.h"

#include <gtest/gtest.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

#include <QNetworkProxy>
#include <QTcpServer>
#include <array>

#include "service/net/setSocketOption.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;

/// As a recording's server does, whose system still holds seconds of it.
TEST(SocketTransportTest, takesNoMoreOfTheLineOnceItsServerHasTheLastByte)
{
    QTcpServer listener;
    ASSERT_TRUE(listener.listen(QHostAddress::LocalHost));
    const auto transport = make<SocketTransport>(RtmpAddress{.host = "127.0.0.1", .port = listener.serverPort()},
                                                 SocketTransport::Security::None);
    transport->open();
    ASSERT_TRUE(waitFor([&] { return listener.hasPendingConnections(); }));
    letPass(0);
    const std::unique_ptr<QTcpSocket> accepted(listener.nextPendingConnection());
    const int server = ::dup(static_cast<int>(accepted->socketDescriptor()));  // Qt's own ends with the client's
    accepted->close();

    const QByteArray more(1000, 'x');
    // A refused send is the sign that the client's side is gone; without MSG_NOSIGNAL it would
    // raise SIGPIPE and end the whole test run.
    const auto isTaken = [&] { return ::send(server, more.data(), more.size(), MSG_NOSIGNAL) == more.size(); };
    EXPECT_TRUE(isTaken());
    transport->send("farewell");
    transport->close();
    double takenMs = 0;
    constexpr double stepMs = 50;
    // Tries again every 50 ms for at most 5 seconds, so that a client which never lets go fails
    // the limit below instead of hanging the test.
    for (; takenMs < 5000 && isTaken(); takenMs += stepMs)
        letPass(stepMs);
    EXPECT_LT(takenMs, 1000);
    std::array<char, 100> heard{};
    EXPECT_EQ(::recv(server, heard.data(), heard.size(), MSG_DONTWAIT), 8) << "the farewell";
    ::close(server);
}

/// Qt has a socket within the socket there, which may still hold them; and the outer one may not tell its descriptor.
TEST(SocketTransportTest, saysItsLastWordsBehindAProxy)
{
    const struct {
        QNetworkProxy::ProxyType type;
        // What the proxy says, one entry for each message it waits for; the SOCKS replies hold
        // zero bytes and so need their lengths given.
        QByteArrayList answers;
    } cases[] = {
        {QNetworkProxy::HttpProxy, {"HTTP/1.1 200 OK\r\n\r\n"}},
        {QNetworkProxy::Socks5Proxy, {{"\5\0", 2}, {"\5\0\0\1\0\0\0\0\0\0", 10}}},
    };
    for (const auto& [type, answers] : cases) {
        QTcpServer proxy;
        ASSERT_TRUE(proxy.listen(QHostAddress::LocalHost));
        service::setSocketOption(proxy.socketDescriptor(), IPPROTO_TCP, TCP_MAXSEG, 1460);
        service::setSocketOption(proxy.socketDescriptor(), SOL_SOCKET, SO_RCVBUF,
                                 8192);  // the rest waits at the client
        QNetworkProxy::setApplicationProxy({type, "127.0.0.1", proxy.serverPort()});
        const auto transport =
            make<SocketTransport>(RtmpAddress{.host = "server.test", .port = 1935}, SocketTransport::Security::None);
        bool isOpen = false;
        transport->onOpened = [&] { isOpen = true; };
        transport->open();
        // The setting is global to the process, so it is taken back before a failed assertion
        // below can leave the test early.
        QNetworkProxy::setApplicationProxy(QNetworkProxy::NoProxy);
        ASSERT_TRUE(waitFor([&] { return proxy.hasPendingConnections(); }));
        const std::unique_ptr<QTcpSocket> client(proxy.nextPendingConnection());
        for (const QByteArray& answer : answers) {
            ASSERT_TRUE(waitFor([&] { return !client->readAll().isEmpty(); }));
            client->write(answer);
        }
        ASSERT_TRUE(waitFor([&] { return isOpen; }));

        const QByteArray words(10'000'000, 'x');
        transport->send(words);
        transport->close();
        qsizetype heard = 0;
        const auto hasEnded = [&] {
            // Reads before it looks at the state, so that bytes which arrive together with the end
            // are still counted.
            heard += client->readAll().size();
            return client->state() == QAbstractSocket::UnconnectedState;
        };
        EXPECT_TRUE(waitFor(hasEnded)) << type;
        EXPECT_EQ(heard, words.size()) << type;
    }
}

}  // namespace
}  // namespace aulivo
