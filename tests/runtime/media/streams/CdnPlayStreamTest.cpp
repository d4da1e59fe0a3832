/*
 * Runs CdnPlayStream over a real RtmpConnection against a server in the same process, and watches
 * which commands reach the edge. One test checks that a subscription comes before play, the other
 * when it is given up.
 */
#include "runtime/media/streams/CdnPlayStream.h"

#include <gtest/gtest.h>

#include <QRegularExpression>

#include "runtime/rtmp/RtmpConnection.h"
#include "service/rtmp/RtmpServer.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using service::RtmpPeer;
using testing::letPass;
using testing::waitFor;

class CdnPlayStreamTest : public ::testing::Test {
protected:
    CdnPlayStreamTest()
    {
        connection->connect(server.uri("live"));
        EXPECT_TRUE(waitFor([this] { return connection->isConnected(); }));
    }

    // The edge refers into the server, so the server must be declared first; the connection comes
    // last and is therefore destroyed before both.
    service::RtmpServer server;
    service::RtmpApplication& edge = server.application("live");
    std::shared_ptr<RtmpConnection> connection = make<RtmpConnection>();
};

TEST_F(CdnPlayStreamTest, subscribesToAStreamBeforeItPlays)
{
    QStringList commands;
    bool isSilent = false;
    edge.onCommand = [&](RtmpPeer&, const QString& command) {
        commands.append(command);
        if (isSilent && command == u"FCSubscribe")
            throw service::Refusal{Value::record({{"code", "NetConnection.Call.Failed"}})};
    };
    const auto played = [&](const QString& name) {
        commands.clear();
        const auto stream = make<CdnPlayStream>(connection);
        stream->play(name);
        letPass(0);
        // Once FCSubscribe is accepted, play follows at once. After a refusal it is still missing
        // here and comes within the next second.
        EXPECT_EQ(commands.contains("play"), !isSilent);
        letPass(1000);
        return commands.filter(QRegularExpression("^(FCSubscribe|play)$"));
    };
    EXPECT_EQ(played("a"), QStringList({"FCSubscribe", "play"}));
    isSilent = true;
    EXPECT_EQ(played("b"), QStringList({"FCSubscribe", "play"})) << "an edge that doesn't answer may play all the same";

    const auto closed = make<CdnPlayStream>(connection);
    closed->play("c");
    closed->close();
    commands.clear();
    // Twice as long as play needed after a refusal above, so a play left pending by close would
    // show.
    letPass(2'000);
    EXPECT_FALSE(commands.contains("play"));
}

TEST_F(CdnPlayStreamTest, endsASubscriptionWithTheLastStreamThatPlaysIt)
{
    QStringList ended;
    edge.setMethod("FCUnsubscribe", [&](RtmpPeer&, const auto& arguments) {
        ended += arguments.at(0).toText();
        return Value();
    });
    const auto present = make<CdnPlayStream>(connection);
    auto next = make<CdnPlayStream>(connection);
    present->play("high");
    present->play("low");
    next->play("low");
    // Closing gives up "high", which nobody else plays, but not "low", which next still plays.
    // That one ends when next is destroyed, without a call to close.
    present->close();
    letPass(0);
    EXPECT_EQ(ended, QStringList("high"));
    next.reset();
    EXPECT_TRUE(waitFor([&] { return ended == QStringList({"high", "low"}); }));
}

}  // namespace
}  // namespace aulivo
