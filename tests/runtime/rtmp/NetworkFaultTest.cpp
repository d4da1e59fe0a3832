#include <gtest/gtest.h>

#include "runtime/rtmp/RtmpConnection.h"
#include "runtime/time/Schedule.h"
#include "service/rtmp/RtmpServer.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;

/// What a connection makes of a network that lets it down.
class NetworkFaultTest : public ::testing::TestWithParam<const char*> {
protected:
    void SetUp() override
    {
        connection->client()->set("say", [this](const auto& words) {
            heard.append(words[0].toText());
            return Value();
        });
        auto& room = server.application("room");
        connection->connect(server.uri("room", GetParam()));
        ASSERT_TRUE(waitFor([&] { return connection->isConnected() && !room.clients().empty(); }));
        peer = room.clients().front();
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

INSTANTIATE_TEST_SUITE_P(Over, NetworkFaultTest, ::testing::Values("rtmp", "rtmpt"),
                         [](const auto& info) { return info.param; });

}  // namespace
}  // namespace aulivo
