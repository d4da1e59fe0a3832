/*
 * Checks that the server stops sending once a full window of bytes is unacknowledged and goes on
 * as acknowledgements come in. The fixture connects a raw socket to the application "room" and
 * writes the RTMP messages itself, so nothing is acknowledged unless the test calls acknowledge().
 */
#include <gtest/gtest.h>

#include <QTcpSocket>

#include "runtime/rtmp/ChunkWriter.h"
#include "runtime/rtmp/ControlMessage.h"
#include "runtime/rtmp/Handshake.h"
#include "runtime/rtmp/RtmpValues.h"
#include "service/rtmp/RtmpServer.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;
using enum RtmpMessage::Type;

/// A client that acknowledges only what the test wants it to.
class WindowTest : public ::testing::Test {
protected:
    void SetUp() override
    {
        socket.connectToHost("127.0.0.1", server.port());
        const std::vector<Value> connect = {"connect", 1, Value::record({{"app", "room"}})};
        // The handshake's last part repeats a greeting without its leading version byte.
        // Everything goes out in one write, without waiting for the server's half.
        const auto echo = Handshake::greeting().sliced(1);
        socket.write(Handshake::greeting() + echo +
                     writer.write({.type = CommandAmf0, .body = rtmpValues::encode(connect, AmfVersion::Amf0)}));
        ASSERT_TRUE(waitFor([this] { return !room.clients().empty(); }));
    }

    // `bytes` is the total since the connection began, not what has come since the last
    // acknowledgement.
    void acknowledge(qint64 bytes)
    {
        socket.write(writer.write(controlMessage::number(Acknowledgement, static_cast<std::uint32_t>(bytes))));
    }

    /// All that has come so far.
    qint64 received()
    {
        // Nothing reads the socket, so this count is a running total too and can be compared with
        // the acknowledged totals.
        letPass(0);
        return socket.bytesAvailable();
    }

    // Has to stand before `room`, which is initialised from it.
    service::RtmpServer server;
    service::RtmpApplication& room = server.application("room");
    QTcpSocket socket;
    ChunkWriter writer;
};

TEST_F(WindowTest, isAllThatIsSentBeyondTheLastAcknowledgement)
{
    constexpr qint64 window = 2'500'000;
    auto& peer = *room.clients().front();
    // About 8,000,000 bytes in all. The limit is the acknowledged total plus the window: 2,500,000
    // at first, 3,500,000 after the first acknowledgement and 6,000,000 after the second. The
    // third would allow 8,500,000, more than there is, so the whole rest arrives.
    for (int i = 0; i < 4; ++i)
        peer.call("say", {QString(2'000'000, u'x')});
    EXPECT_EQ(received(), window);
    acknowledge(1'000'000);
    EXPECT_EQ(received(), window + 1'000'000);
    acknowledge(window + 1'000'000);
    EXPECT_EQ(received(), 2 * window + 1'000'000);
    const qint64 rest = peer.link().bytesToSend();
    EXPECT_GT(rest, 0);
    acknowledge(2 * window + 1'000'000);
    EXPECT_EQ(received(), 2 * window + 1'000'000 + rest);
}

}  // namespace
}  // namespace aulivo
