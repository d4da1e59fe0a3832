/*
 * Checks the data stream that each connection keeps for broadcasts: it passes server messages to a
 * client object, pings at an interval and is disposed of by connection id. The fixture connects
 * CENTER and WHITEBOARD to the same room, so one broadcast reaches the streams of both. Tests read
 * the client's record on one side and the server's players and data on the other.
 */
#include "net/LiveCommunicationStream.h"

#include <gtest/gtest.h>

#include "SeminarNetwork.h"
#include "data/settings/LiveDefine.h"
#include "net/LiveServerConnectionManager.h"
#include "runtime/object/Error.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;

class LiveCommunicationStreamTest : public ::testing::Test {
protected:
    // Messages and the end of the stream go into one list, so their order is checked as well.
    struct Client final : ICommunicationStreamListener {
        void onMulticast(const Value& message) override { heard.append(message.toText()); }
        void destroy() override { heard.append(u"destroyed"_s); }
        QStringList heard;
    };

    void SetUp() override
    {
        LiveDefine::createWithObject(Value::record());
        // Each connection is awaited before the next is made, which puts CENTER first among the
        // room's clients; pings() relies on that.
        for (const std::uint32_t id : {ConnectionType::CENTER, ConnectionType::WHITEBOARD}) {
            const auto server = LiveServerConnectionManager::getInstanceOf(id);
            server->connect(u"rtmp://server.test/room/1"_s);
            ASSERT_TRUE(waitFor([&] { return server->isConnected(); }));
        }
    }

    std::shared_ptr<LiveCommunicationStream> play(std::uint32_t id)
    {
        // Another connection may already play "com", so the wait is for one player more than
        // before. After it, a broadcast cannot miss this stream.
        const auto count = room.stream("com").players().size();
        auto stream = LiveCommunicationStream::getCommunicationStream(id, "com");
        stream->setClient(client);
        EXPECT_TRUE(waitFor([&] { return room.stream("com").players().size() > count; }));
        return stream;
    }

    /// All pings that the server has received by the time that it has heard of everything sent so far.
    std::size_t pings()
    {
        bool isAnswered = false;
        const auto& peer = room.clients().front();
        // The answer travels behind everything the client sent earlier on this connection, so once
        // it is here, earlier pings have been counted.
        peer->call("ping", {}, [&](const Value&) { isAnswered = true; });
        EXPECT_TRUE(waitFor([&] { return isAnswered; }));
        return peer->streams().front()->data().size();
    }

    testing::SeminarNetwork network;
    service::RtmpApplication& room = network.server.application("room");
    std::shared_ptr<Client> client = std::make_shared<Client>();
};

TEST_F(LiveCommunicationStreamTest, handsBroadcastsToItsClient)
{
    const auto stream = play(ConnectionType::CENTER);
    // An existing stream is returned whatever name is asked for; without one, leaving out the name
    // throws.
    EXPECT_EQ(LiveCommunicationStream::getCommunicationStream(ConnectionType::CENTER, "another"), stream);
    EXPECT_THROW(LiveCommunicationStream::getCommunicationStream(ConnectionType::WHITEBOARD), Error);
    play(ConnectionType::WHITEBOARD);
    room.stream("com").send({"onMulticast", "hello"});
    ASSERT_TRUE(waitFor([&] { return client->heard.size() == 2; }));
    EXPECT_EQ(network.session->log.filter(u"COM_STREAM_NET_STATUS_EVENT"_s).size(), 2);

    LiveCommunicationStream::disposeStream(ConnectionType::CENTER);
    // A repeated disposal does no harm: the two disposals and emptyStreams() together leave a
    // single "destroyed" in the client's list.
    LiveCommunicationStream::disposeStream(ConnectionType::CENTER);
    ASSERT_TRUE(waitFor([&] { return room.stream("com").players().size() == 1; }));
    LiveCommunicationStream::emptyStreams();
    ASSERT_TRUE(waitFor([&] { return room.stream("com").players().empty(); }));
    EXPECT_EQ(client->heard, QStringList({"hello", "hello", "destroyed"}));
}

TEST_F(LiveCommunicationStreamTest, pingsAsOftenAsTheSeminarWantsWithoutFloodingIt)
{
    const auto stream = play(ConnectionType::CENTER);
    EXPECT_EQ(pings(), 1);
    letPass(29'000);
    EXPECT_EQ(pings(), 1) << "30 seconds without a setting";
    // The new interval reaches the running stream. So small a value is held to one second: three
    // seconds bring the count from 2 to 5, not to thousands.
    LiveDefine::createWithObject(Value::record({{"communicationstreamPingInterval", 0.001}}));
    letPass(1000);
    EXPECT_EQ(pings(), 2);
    letPass(3000);
    EXPECT_EQ(pings(), 5);
    stream->destory();
    letPass(3000);
    EXPECT_EQ(pings(), 5);
}

TEST_F(LiveCommunicationStreamTest, isSilentWithoutAConnection)
{
    LiveServerConnectionManager::center()->close();
    // Fetched directly, since play() would wait for a player that cannot appear on a closed
    // connection.
    const auto stream = LiveCommunicationStream::getCommunicationStream(ConnectionType::CENTER, "com");
    stream->setClient(client);
    letPass(60'000);
    EXPECT_FALSE(stream->streamInfo());
    LiveCommunicationStream::disposeStream(ConnectionType::CENTER);
    EXPECT_EQ(client->heard, QStringList(u"destroyed"_s));
}

}  // namespace
}  // namespace aulivo
