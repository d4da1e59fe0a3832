/*
 * Publishes one movie in three bitrates into a played room, plays it through the relay as a
 * dynamic stream, and checks which bitrate is shown as the line gets slower or faster. The fixture
 * starts the encoders, connects the relay and waits until the highest bitrate is on screen, so
 * each test begins there. The tests then limit the line, let time pass and read the bitrate back
 * from the width of the picture.
 */
#include <gtest/gtest.h>

#include <set>

#include "SeminarNetwork.h"
#include "data/settings/LiveDefine.h"
#include "net/LiveServerConnectionManager.h"
#include "net/video/LiveStreamManager.h"
#include "runtime/media/pictures/PictureFeed.h"
#include "runtime/media/pictures/VideoPicture.h"
#include "runtime/media/streams/PlayStream.h"
#include "service/media/MovieLoop.h"
#include "service/rtmp/mediaKind.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;

/// What the presenter's encoder sends in three bitrates, over a real connection. Now and then it leaves out pictures.
class LiveVariantsTest : public ::testing::Test {
protected:
    void SetUp() override
    {
        // The prefix has to match the names under which the encoders publish below: encoder1,
        // encoder2 and encoder3.
        LiveDefine::createWithObject(Value::record({{"fmleStreamPrefix", "encoder"}, {"defaultBufferTime", 0.3}}));
        network.session->bitrates = 3;
        network.session->isPublishing = true;
        for (const auto& [number, kbitPerSecond] : {std::pair(1, 200), {2, 500}, {3, 1000}})
            encode(room.stream(u"encoder%1"_s.arg(number)), number, kbitPerSecond);

        const auto relay = LiveServerConnectionManager::relay();
        relay->connect(network.server.uri("room"));
        ASSERT_TRUE(waitFor([&] { return relay->isConnected(); }));
        stream = LiveStreamManager::getInstance()->createDynamicDownStream();
        stream->play("whoever presents");
        // A failed assertion here ends the set-up, and the test body isn't run.
        ASSERT_TRUE(waitFor([&] { return shownBitrate() == 3; }));
    }

    // The width is a multiple of pictureWidth, which is how shownBitrate() recognizes a bitrate:
    // number 3 is 240 by 180.
    void encode(service::LiveStream& stream, int number, int kbitPerSecond)
    {
        const service::TestMovie movie = {.width = number * pictureWidth,
                                          .height = number * pictureWidth * 3 / 4,
                                          .framesPerSecond = 10,
                                          .options = {"-preset", "ultrafast"},
                                          .kbitPerSecond = kbitPerSecond};
        encoder.push_back(make<service::MovieLoop>(movie, [this, &stream, number](RtmpMessage message) {
            // Taken before the shift below, so all three bitrates lack the same pictures: those
            // from 300 ms up to 1000 ms of every 15 s. Sound goes on, and decoder headers still
            // pass, as later pictures can't be decoded without them.
            const auto ms = message.timestamp % 15'000;
            const bool isLeftOut = ms >= 300 && ms < 1000 && message.type == RtmpMessage::Type::Video;
            message.timestamp += number * apartMs;
            if (!isLeftOut || service::isDecoderHeader(message))
                stream.send(message);
        }));
    }

    // Limits the client that joined last. 1300 kbit per second become 162,500 bytes per second.
    void setLine(double kbitPerSecond) { room.clients().back()->link().setBytesPerSecond(kbitPerSecond * 1000 / 8); }

    // A picture 160 wide gives 160 / 80 = 2. It is 0 as long as there is no picture.
    [[nodiscard]] int shownBitrate() const
    {
        const auto picture = stream->pictures()->picture();
        return picture ? picture->size().width() / pictureWidth : 0;
    }

    static constexpr int pictureWidth = 80;  // of the lowest bitrate
    int apartMs = 0;                         // the times from which it counts two bitrates

    testing::SeminarNetwork network;
    service::RtmpApplication& room = network.server.application("room");
    // Declared after the network, so the loops are released before the streams they send into.
    std::vector<std::shared_ptr<service::MovieLoop>> encoder;
    std::shared_ptr<PlayStream> stream;
};

TEST_F(LiveVariantsTest, areChosenByWhatTheLineCarries)
{
    // Enough for 1000 kbit per second. The minute contains several of the encoder's gaps, and none
    // of them may lead to a lower bitrate. Further down, 800 leaves room for 500 but not for 1000,
    // and 300 only for 200.
    setLine(1300);
    letPass(60'000);
    EXPECT_EQ(shownBitrate(), 3) << "the line isn't to blame for what the encoder leaves out";
    setLine(800);
    letPass(30'000);
    EXPECT_EQ(shownBitrate(), 2);
    setLine(300);
    letPass(30'000);
    EXPECT_EQ(shownBitrate(), 1);
}

class LiveVariantsWithReserve : public LiveVariantsTest, public ::testing::WithParamInterface<int> {};

TEST_P(LiveVariantsWithReserve, changeWithoutABreakAndKeepIt)
{
    constexpr double reserveSeconds = 3;
    // The loops read this with each message, so the shift takes effect while they run. At 1500,
    // bitrate 1 is moved by 1.5 s and bitrate 3 by 4.5 s.
    apartMs = GetParam();
    LiveDefine::createWithObject(
        Value::record({{"fmleStreamPrefix", "encoder"}, {"additionalBufferTime", reserveSeconds}}));
    LiveStreamManager::setBufferTime(*stream, LiveStreamManager::liveAdjustedBufferTime());
    // Plays anew, since the set-up began with the short buffer and without a shift.
    stream->play("whoever presents");
    letPass(10'000);
    std::set<int> seen;
    int stoodMs = 0;
    // Looks ten times a second. A step in which the stream's time doesn't move at all counts as
    // 100 ms of standing still.
    const auto watch = [&](int seconds) {
        for (int ms = 0; ms < seconds * 1000; ms += 100) {
            const double time = stream->time();
            letPass(100);
            stoodMs += stream->time() == time ? 100 : 0;
            seen.insert(shownBitrate());
        }
    };
    setLine(500);
    watch(6);
    setLine(3000);
    watch(90);
    // Neither the lowest bitrate nor a moment without a picture, which would be a 0, may turn up.
    EXPECT_EQ(seen, std::set({2, 3}));
    EXPECT_EQ(shownBitrate(), 3);
    EXPECT_EQ(stoodMs, 0);
    EXPECT_GT(stream->bufferLength(), reserveSeconds);
    // A missing value counts as 0 and fails here, because the buffer is longer than 3 s.
    EXPECT_NEAR(stream->secondsLate().value_or(0), stream->bufferLength(), 0.5) << "what hosts show follows that";
}

// The negative value turns the order of the shifts round, and the last sets neighbouring bitrates
// an hour apart.
INSTANTIATE_TEST_SUITE_P(Apart, LiveVariantsWithReserve, ::testing::Values(0, 1500, -1500, 3'600'000));

}  // namespace
}  // namespace aulivo
