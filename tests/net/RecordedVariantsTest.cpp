/*
 * Plays a recording in three bitrates over a real connection and checks that changing between them
 * neither halts nor jumps. The fixture makes the three movies, describes them to the stream and
 * waits until its buffer is full. The tests limit the line or choose a resolution, then play on in
 * small steps until a picture of the expected height appears.
 */
#include <gtest/gtest.h>

#include <list>

#include "net/video/AdaptiveBitrateDynamicStream.h"
#include "runtime/media/pictures/PictureFeed.h"
#include "runtime/media/pictures/VideoPicture.h"
#include "runtime/rtmp/RtmpConnection.h"
#include "runtime/rtmp/StatusEvent.h"
#include "service/media/RecordedMovie.h"
#include "service/rtmp/RtmpServer.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::waitFor;

/// A recording over a real connection; a minute of it takes a few seconds.
class RecordedVariantsTest : public ::testing::Test {
protected:
    RecordedVariantsTest()
    {
        auto& recordings = server.application("recordings");
        connection->connect(server.uri("recordings"));
        EXPECT_TRUE(waitFor([&] { return connection->isConnected(); }));
        stream = make<AdaptiveBitrateDynamicStream>(connection);
        stream->addEventListener(StatusEvent::netStatus, [this](StatusEvent& event) { heard.append(event.code()); });

        AdaptiveBitrateDynamicStreamItem video;
        for (const auto& [rate, height] : {std::pair(300, 120), {800, 240}, {1500, 360}}) {
            // The name and the rate tie the movie on the server to its entry in the stream's item.
            // A height of 120 gives a width of 160.
            const auto name = u"qbox/presenter%1"_s.arg(rate);
            const service::TestMovie variant = {.width = height * 4 / 3,
                                                .height = height,
                                                .framesPerSecond = 10,
                                                .seconds = 60,
                                                .options = {"-preset", "ultrafast"},
                                                .kbitPerSecond = rate,
                                                .title = u"%1 kbit per second"_s.arg(rate)};
            // Counted up before the movie is begun and down when it is done, so the wait below
            // covers all three. Playing can't start on an unfinished one.
            ++variantsToCome;
            variants.emplace_back(recordings, name, variant).make([this] { --variantsToCome; });
            video.addStream(name, rate, height);
        }
        EXPECT_TRUE(waitFor([&] { return variantsToCome == 0; }));
        video.startRate = video.initBitRate();
        stream->startPlay(video);
        EXPECT_TRUE(waitFor([&] { return heard.contains("NetStream.Buffer.Full"); }));
    }

    // At 700 kbit per second, 87,500 bytes pass each second.
    void setLine(double kbitPerSecond)
    {
        server.application("recordings").clients()[0]->link().setBytesPerSecond(kbitPerSecond * 1000 / 8);
    }

    /// Plays until it shows a picture of that height. Each moment and each picture follow the ones before.
    [[nodiscard]] bool playsUpTo(int height, double withinSeconds)
    {
        // Shorter than half a picture, so each one is seen at least twice and none is missed.
        constexpr double stepMs = 40;  // a picture lasts 100
        for (double playedMs = 0; playedMs < withinSeconds * 1000; playedMs += stepMs) {
            const double before = stream->time();
            letPass(stepMs);
            // Both a halt and a jump of more than a millisecond fail here, in every step of every
            // call.
            EXPECT_NEAR(stream->time(), before + stepMs / 1000, 0.001);
            const auto picture = stream->pictures()->picture();
            if (!picture)
                continue;
            // The same picture may be seen again, but never an earlier one. shownMs is kept
            // between calls, so this also holds across a change of bitrate.
            EXPECT_GE(picture->frame().best_effort_timestamp, shownMs);
            shownMs = picture->frame().best_effort_timestamp;
            if (picture->size().height() == height)
                return true;
        }
        // Not reaching the height is a result and no failure: tests also use it to show that a
        // height stays away.
        return false;
    }

    service::RtmpServer server;
    int variantsToCome = 0;
    // A list leaves its elements in place as it grows, so a movie still being made isn't moved.
    std::list<service::RecordedMovie> variants;
    std::shared_ptr<RtmpConnection> connection = make<RtmpConnection>();
    std::shared_ptr<AdaptiveBitrateDynamicStream> stream;
    QStringList heard;
    std::int64_t shownMs = 0;
};

TEST_F(RecordedVariantsTest, changesOverWithTheLineWithoutStandingStillOrJumping)
{
    EXPECT_TRUE(playsUpTo(240, 1));
    EXPECT_TRUE(playsUpTo(360, 40));
    // Too little for 800 kbit per second, so only the 300 is left. It must come without the buffer
    // running empty, and 240 must not return in the next 5 s.
    setLine(700);
    EXPECT_TRUE(playsUpTo(120, 40));
    EXPECT_FALSE(playsUpTo(240, 5));
    EXPECT_FALSE(heard.contains("NetStream.Buffer.Empty"));
}

TEST_F(RecordedVariantsTest, showsAChosenResolutionBehindTheBuffer)
{
    constexpr double bufferSeconds = 8;
    constexpr double keyFrameSeconds = 2.5;
    EXPECT_TRUE(playsUpTo(360, 40));
    // From here on the stream keeps to the chosen height, whatever the line could carry.
    stream->manualSwitchMode(true);
    for (const int height : {120, 240}) {
        EXPECT_FALSE(playsUpTo(height, 3));
        stream->switchToStreamResolution(height);
        // What is already buffered is played first, and the new variant can begin only at a key
        // frame: 8 + 2 + 2.5 = 12.5 s at most.
        EXPECT_TRUE(playsUpTo(height, bufferSeconds + 2 + keyFrameSeconds)) << height;
    }
    // The choice is automatic again and must not fall back to the lowest.
    stream->manualSwitchMode(false);
    EXPECT_FALSE(playsUpTo(120, 15)) << "the line is fast enough";
}

}  // namespace
}  // namespace aulivo
