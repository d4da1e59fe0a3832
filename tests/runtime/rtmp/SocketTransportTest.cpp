#include "runtime/rtmp/SocketTransport.h"

#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <QTcpServer>
#include <array>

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
    const auto isTaken = [&] { return ::send(server, more.data(), more.size(), MSG_NOSIGNAL) == more.size(); };
    EXPECT_TRUE(isTaken());
    transport->send("farewell");
    transport->close();
    double takenMs = 0;
    constexpr double stepMs = 50;
    for (; takenMs < 5000 && isTaken(); takenMs += stepMs)
        letPass(stepMs);
    EXPECT_LT(takenMs, 1000);
    std::array<char, 100> heard{};
    EXPECT_EQ(::recv(server, heard.data(), heard.size(), MSG_DONTWAIT), 8) << "the farewell";
    ::close(server);
}

}  // namespace
}  // namespace aulivo
