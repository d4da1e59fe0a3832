/*
 * Sends a client in a running seminar data that is well formed but excessive: pictures without
 * end, thousands of chunk streams, and lists that are tiny as bytes and vast when unfolded. The
 * fixture enters the room once for each test and measures the work of it. The tests then speak
 * through the service's end of the connection, and use answered pings as the sign that the client
 * has worked through what came before.
 */
#include <gtest/gtest.h>

#include "runtime/media/codecs/MediaTag.h"
#include "screens/LiveScreen.h"
#include "service/rtmp/LiveStream.h"
#include "support/Usage.h"
#include "support/waitFor.h"
#include "walk/Guest.h"

namespace aulivo::testing {
namespace {

/// Servers that send what the protocol allows and no seminar needs.
class HostileStreams : public ::testing::Test {
protected:
    HostileStreams()
    {
        client.play("Anna presents");
        letPass(0);  // a movie may have to be made first
        const Usage before;
        client.enterRoom();
        workToEnter = before.workSince();
    }

    // Needs a connected client, as the constructor provides; the list must not be empty here.
    [[nodiscard]] service::RtmpPeer& center()
    {
        return *client.seminar.server().application("center").clients().front();
    }

    /// Of Anna's picture, wherever the client takes it from.
    [[nodiscard]] std::shared_ptr<service::PeerStream> player()
    {
        // The picture can come from any of three applications and under either name. The first
        // stream that somebody plays is taken, and none means that the client has not begun yet.
        for (const char* application : {"center", "relay", "cdn"}) {
            for (const char* name : {"played1", "presenter"}) {
                const auto& players = client.seminar.server().application(application).stream(name).players();
                if (!players.empty())
                    return players.front();
            }
        }
        return nullptr;
    }

    static constexpr std::size_t mostHeld = 100'000'000;
    Guest client;
    double workToEnter = 0;
};

TEST_F(HostileStreams, areNotKeptWithoutLimit)
{
    ASSERT_TRUE(waitFor([this] { return player() != nullptr; }));
    const auto stream = player();
    stream->close();  // Anna's own pictures would begin it anew
    const QByteArray data(200'000, 'x');
    // A thousand of these make 200,000,000 bytes, twice what may be held, so a client that kept
    // them all would be found.
    const QByteArray picture = VideoTag{.data = data}.toBody();
    const Usage before;
    for (std::uint32_t i = 0; i < 1000; ++i) {
        stream->send({RtmpMessage::Type::Video, 0, 1'000'000 + i * 1000, picture});
        // Waits until the service has passed each picture on, as its own queue would count as
        // memory, too.
        EXPECT_TRUE(waitFor([&] { return stream->bytesToSend() == 0; }));
    }
    before.expectNoMoreMemory(mostHeld);
}

/// Each may bring its own chunk streams.
TEST_F(HostileStreams, mayBeManyOneAfterTheOther)
{
    constexpr int count = 2000;
    // Earlier pings may have been answered already, so only the increase counts.
    const int answered = center().answeredPings();
    // Ping i goes out on chunk stream 100 + i, up to 2099. A new writer each time keeps no state
    // from the stream before.
    for (std::uint32_t i = 0; i < count; ++i)
        center().link().send(ChunkWriter().write(controlMessage::userControl(controlMessage::Ping, {i}), 100 + i));
    EXPECT_TRUE(waitFor([&] { return center().answeredPings() >= answered + count; }));
    EXPECT_TRUE(client.isAt<LiveScreen>() && !Client::asks());
}

/// Each list holds the one before it ten times.
TEST_F(HostileStreams, cannotAskForMuchInAFewBytes)
{
    AmfWriter call(AmfVersion::Amf0);
    for (const Value& value : {Value("callGateway"), Value(0), Value(nullptr)})
        call.write(value);
    // The outer list is number 0 for references and the list of level 0 is number 1. Level 1 can
    // therefore name the list before it by its own level, and so can the others.
    QByteArray lists = QByteArray::fromHex("0A 00000006");
    for (char level = 0; level < 6; ++level) {
        lists += QByteArray::fromHex("0A 0000000A");
        // Level 0 holds ten plain items, each further level ten references. Level 5 thus stands
        // for 10^6 items when unfolded, while all the lists together take 195 bytes.
        lists += (level == 0 ? QByteArray::fromHex("05") : QByteArray::fromHex("0700") + level).repeated(10);
    }
    const Usage before;
    const int answered = center().answeredPings();
    for (int i = 0; i < 20; ++i)
        center().send({.type = RtmpMessage::Type::CommandAmf0, .body = call.bytes() + lists});
    // Goes out behind the calls, so its answer tells that they have been dealt with.
    center().ping();
    EXPECT_TRUE(waitFor([&] { return center().answeredPings() > answered; }));
    EXPECT_LT(before.workSince(), 3 * workToEnter);
    before.expectNoGrowth(mostHeld, 10);
}

}  // namespace
}  // namespace aulivo::testing
