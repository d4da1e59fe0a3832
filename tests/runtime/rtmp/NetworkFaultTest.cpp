#include <gtest/gtest.h>
#include <linux/sockios.h>
#include <linux/tcp.h>
#include <netinet/in.h>
#include <sys/ioctl.h>
#include <sys/socket.h>

#include <QDeadlineTimer>

#include "runtime/rtmp/RtmpConnection.h"
#include "runtime/time/Schedule.h"
#include "service/net/TestCertificate.h"
#include "service/net/setSocketOption.h"
#include "service/rtmp/RtmpServer.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;

/// The connected socket of this process whose own or other end has that port.
template <class Ask>
int socketWith(quint16 port, Ask ask)
{
    constexpr int mostFiles = 1024;
    for (int file = 0; file < mostFiles; ++file) {
        const auto portOf = [file](auto which) {
            sockaddr_in address{};
            socklen_t size = sizeof address;
            return which(file, reinterpret_cast<sockaddr*>(&address), &size) == 0 ? ntohs(address.sin_port) : 0;
        };
        if (portOf(::getpeername) != 0 && portOf(ask) == port)
            return file;
    }
    return -1;
}

/// What a connection makes of a network that lets it down.
class NetworkFaultTest : public ::testing::TestWithParam<const char*> {
protected:
    void SetUp() override
    {
        service::TestCertificate::instance()->trust();
        connection->client()->set("say", [this](const auto& words) {
            heard.append(words[0].toText());
            return Value();
        });
        auto& room = server.application("room");
        connection->connect(server.uri("room", GetParam()));
        ASSERT_TRUE(waitFor([&] { return connection->isConnected() && !room.clients().empty(); }));
        peer = room.clients().front();
    }

    /// The system lets a fast server send ever more.
    void hearMuch()
    {
        constexpr int sentences = 400;
        for (int sentence = 0; sentence < sentences; ++sentence)
            peer->call("say", {longText});
        ASSERT_TRUE(waitFor([&] { return heard.size() == sentences; }));
    }

    service::RtmpServer server;
    std::shared_ptr<RtmpConnection> connection = make<RtmpConnection>();
    std::shared_ptr<service::RtmpPeer> peer;
    QStringList heard;
    const QString longText = QString(50'000, u'x');
};

TEST_P(NetworkFaultTest, hearsNothingOfAMessageThatIsCutOff)
{
    peer->link().cutAfter(20'000);
    peer->call("say", {"whole"});
    peer->call("say", {longText});
    EXPECT_TRUE(waitFor([&] { return !connection->isConnected(); }));
    EXPECT_EQ(heard, QStringList("whole"));
}

TEST_P(NetworkFaultTest, endsOnGarbage)
{
    peer->link().send(QByteArray(10'000, '\xFF'));
    EXPECT_TRUE(waitFor([&] { return !connection->isConnected(); }));
}

TEST_P(NetworkFaultTest, waitsForASlowServerAndForASilentOne)
{
    const double begin = Schedule::instance().now();
    peer->link().setBytesPerSecond(100'000);
    peer->call("say", {longText});
    ASSERT_TRUE(waitFor([&] { return !heard.isEmpty(); }));
    EXPECT_NEAR(Schedule::instance().now() - begin, 500, 100);
    EXPECT_EQ(heard, QStringList(longText));

    peer->link().setBytesPerSecond(0);
    peer->link().fallSilent();
    peer->call("say", {"again"});
    connection->call("log", std::nullopt, {1});
    letPass(200);
    EXPECT_EQ(heard.size(), 1);
    EXPECT_TRUE(peer->calls("log").empty());
    peer->link().speakAgain();
    EXPECT_TRUE(waitFor([&] { return heard.size() == 2 && peer->calls("log").size() == 1; }));
}

/// As on a phone whose network holds a megabyte: a lost packet comes again behind all of that.
TEST_P(NetworkFaultTest, hearsAServerWhosePacketsWaitForALostOne)
{
    letPass(5000);
    const int sender = socketWith(server.port(), ::getsockname);
    const int receiver = socketWith(server.port(), ::getpeername);
    const auto isHeard = [&] { return connection->lookWhenHeard() == Schedule::instance().now(); };
    ASSERT_FALSE(isHeard());
    for (const QDeadlineTimer end(1000); !isHeard() && !end.hasExpired();) {  // nothing is read meanwhile
        for (const bool isLost : {true, false}) {
            service::dropPackets(receiver, isLost);
            ::send(sender, "x", 1, MSG_NOSIGNAL | MSG_DONTWAIT);
        }
    }
    EXPECT_TRUE(isHeard());
}

/// What waits in a line's queue comes late, and what finds no room in it seconds later.
TEST_P(NetworkFaultTest, letsAServerFillNoLine)
{
    constexpr int mostBytes = 600'000;
    hearMuch();

    const int sender = socketWith(server.port(), ::getsockname);
    const QByteArray flood(100'000, 'x');
    std::int64_t sent = 0;
    int underway = 0;
    for (const QDeadlineTimer end(300); !end.hasExpired();)  // nothing is read meanwhile
        sent += std::max<ssize_t>(0, ::send(sender, flood.data(), flood.size(), MSG_NOSIGNAL | MSG_DONTWAIT));
    ::ioctl(sender, SIOCOUTQ, &underway);
    EXPECT_LT(sent - underway, mostBytes);
}

/// Over a long way, no more comes in the time of there and back than may be underway.
TEST_P(NetworkFaultTest, letsAServerSendEnoughAheadForALongWay)
{
    constexpr int leastBytes = 150'000;
    hearMuch();
    connection->call("log", std::nullopt, {1});  // each packet says what may be underway by now
    ASSERT_TRUE(waitFor([&] { return peer->calls("log").size() == 1; }));

    tcp_info info{};
    socklen_t size = sizeof info;
    ASSERT_EQ(::getsockopt(socketWith(server.port(), ::getsockname), IPPROTO_TCP, TCP_INFO, &info, &size), 0);
    EXPECT_GT(info.tcpi_snd_wnd, leastBytes);
}

INSTANTIATE_TEST_SUITE_P(Over, NetworkFaultTest, ::testing::Values("rtmp", "rtmps", "rtmpt"),
                         [](const auto& info) { return info.param; });

}  // namespace
}  // namespace aulivo
