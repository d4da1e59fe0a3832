/*
 * Tests how the inquiry decides whether a stream without data is lost or its sender is merely
 * silent. The tests feed the relay's stream, then poll findsLoss once a second through lossesIn
 * and count the verdicts. The relay can be asked whether it carries the stream; the fixture sets
 * the answer and counts the questions. After a loss, a test calls play again to get the stream
 * back.
 */
#include "foundation/video/SilenceInquiry.h"

#include "foundation/PlayedSeminarTest.h"
#include "net/video/LiveStreamManager.h"
#include "runtime/media/codecs/MediaTag.h"
#include "runtime/media/streams/PlayStream.h"
#include "runtime/time/Clock.h"
#include "service/media/Camera.h"
#include "service/rtmp/LiveStream.h"

namespace aulivo {
namespace {

using testing::letPass;

/// Ben's stream comes over an edge that may lose it.
class SilenceInquiryTest : public testing::PlayedSeminarTest {
protected:
    void SetUp() override
    {
        ASSERT_TRUE(joins());
        server("relay").carries = [this](const auto&, const auto&) {
            ++asked;
            return carries;
        };
        stream = LiveStreamManager::getInstance()->createDownStream();
        stream->play(u"ben"_s);
    }

    service::LiveStream& sent() { return server("relay").stream(u"ben"_s); }

    /// With a codec that needs no header.
    void speak(int seconds)
    {
        // At 8000 samples a second and one byte each, 800 bytes last 100 ms, which is the time
        // that passes per round. Thus speak(8) sends 80 messages without a gap.
        const QByteArray silence(800, '\xD5');
        const AudioTag sound{.codec = AudioTag::Codec::ALaw, .sampleRate = 8000, .data = silence};
        for (int tenths = 0; tenths < 10 * seconds; ++tenths) {
            sent().send({RtmpMessage::Type::Audio, 1, static_cast<std::uint32_t>(clock::now()), sound.toBody()});
            letPass(100);
            // The verdict does not matter here, but the inquiry has to be polled during speech to
            // notice that something is heard.
            static_cast<void>(inquiry.findsLoss(*stream, false));
        }
    }

    /// How often the stream turned out to be lost.
    int lossesIn(int seconds, bool doOthersCome = false)
    {
        int losses = 0;
        for (; seconds > 0; --seconds) {
            letPass(1000);
            if (inquiry.findsLoss(*stream, doOthersCome)) {
                ++losses;
                // Tells the inquiry that its verdict was acted on, as its user would. The counts
                // in the tests rely on this call after each loss.
                inquiry.lossReported();
            }
        }
        return losses;
    }

    bool carries = true;
    int asked = 0;  // for the stream
    std::shared_ptr<PlayStream> stream;
    SilenceInquiry inquiry{u"ben"_s};
};

TEST_F(SilenceInquiryTest, tellsASilentSenderFromALostStream)
{
    service::Camera camera({.framesPerSecond = 10}, sent());
    EXPECT_EQ(lossesIn(20), 0);
    sent().loseViewers();
    EXPECT_EQ(lossesIn(10), 1) << "it is still sent to others";
    stream->play(u"ben"_s);
    EXPECT_EQ(lossesIn(20), 0);

    camera.rest();
    asked = 0;
    EXPECT_EQ(lossesIn(600), 0) << "a break";
    // At most 40 questions in 600 s, or one in 15 s on average.
    EXPECT_LE(asked, 40) << "hundreds may watch";
    sent().loseViewers();
    {
        // Lives only in this block, so its sending ends before the stream is played again.
        const service::Camera next({.framesPerSecond = 10}, sent());
        EXPECT_EQ(lossesIn(20), 1) << "what was lost in the break, together with the question";
    }
    stream->play(u"ben"_s);
    EXPECT_EQ(lossesIn(30), 0);
    carries = false;
    sent().loseViewers();
    EXPECT_GE(lossesIn(20), 1);
}

/// The user may want less while the question stands.
TEST_F(SilenceInquiryTest, missesNothingThatNobodyWants)
{
    const service::TestMovie pictures{.framesPerSecond = 10, .audioCodec = {}};
    service::Camera camera(pictures, sent());
    letPass(5000);
    camera.rest();
    EXPECT_EQ(lossesIn(20), 0);
    // The missing pictures are now the viewer's own wish, so their absence must not count as a
    // loss even though the sender goes on.
    stream->receiveVideo(false);
    const auto goesOn = make<service::MovieLoop>(pictures, [this](const RtmpMessage& message) {
        const auto picture = VideoTag::parse(message.body);
        // Leaves out the codec header and the sound, so the pictures go on without a fresh start
        // of the stream.
        if (message.type == RtmpMessage::Type::Video && picture && picture->content != VideoTag::Content::Header)
            sent().send(message);
    });
    EXPECT_EQ(lossesIn(20), 0);
}

/// Some servers greet with all pictures since the last key frame.
TEST_F(SilenceInquiryTest, holdsNobodyUpWhoIsHeard)
{
    sent().greetsWithPictures = true;
    // With a key frame only every 1000 pictures, at 10 a second, the greeting after 20 s holds
    // about 200 pictures. On the slowed line that would hold up anna's sound if it were asked for
    // carelessly.
    service::Camera desktop({.framesPerSecond = 10, .audioCodec = {}, .options = {"-g", "1000"}}, sent());
    const service::Camera voice({.videoCodec = {}}, server("relay").stream(u"anna"_s));
    const auto heard = LiveStreamManager::getInstance()->createDownStream();
    heard->play(u"anna"_s);
    EXPECT_EQ(lossesIn(20, true), 0);
    desktop.rest();
    seminar.play("the network slows down to 200 kbit/s");
    const double before = heard->time();
    EXPECT_EQ(lossesIn(30, true), 0);
    // Playing time must advance as fast as the clock, within 0.2 s, so the question caused no
    // stall.
    EXPECT_NEAR(heard->time() - before, 30, 0.2);
}

/// For who has never sent anything there is no greeting, and some servers greet nobody in a silence.
TEST_F(SilenceInquiryTest, isPatientWithWhoMayBeSilentAgain)
{
    EXPECT_EQ(lossesIn(60, true), 0) << "the edge is sound";
    EXPECT_LE(lossesIn(300), 5);
    // Drops the patience gained from the verdicts before, so a loss is reported within 10 s again.
    inquiry.forget();
    EXPECT_EQ(lossesIn(10), 1) << "more may be sent by now";

    int losses = 0;
    for (int sentence = 0; sentence < 10; ++sentence) {
        speak(8);
        // Pauses of 24 s between sentences soon count as usual for this speaker. The last pause
        // grows to 44 s with the 20 s below, and that must be reported.
        losses += lossesIn(24);
    }
    EXPECT_LE(losses, 1);
    EXPECT_EQ(lossesIn(20), 1) << "he was never silent for so long";
}

/// A second one would end the first.
class ServerOfASingleStream : public SilenceInquiryTest {
protected:
    // Set in the constructor, as the client joins in SetUp and must meet this server from the
    // start.
    ServerOfASingleStream() { server("relay").software = u"FMS/3,0,1,123"_s; }
};

TEST_F(ServerOfASingleStream, isNotAskedForAnother)
{
    EXPECT_GE(lossesIn(10), 1) << "nothing has ever come";
    service::Camera camera({.framesPerSecond = 10}, sent());
    EXPECT_EQ(lossesIn(20), 0);
    camera.rest();
    asked = 0;
    EXPECT_EQ(lossesIn(100), 0) << "a break";
    // Without a question, only the length of the silence can decide: 100 s pass as a break, and a
    // loss is reported before 160 s are over.
    EXPECT_GE(lossesIn(60), 1);
    EXPECT_EQ(asked, 0);
}

/// Others call themselves the same.
TEST_F(ServerOfASingleStream, isAskedForAnotherOnceItHasCarriedTwo)
{
    const service::Camera bens({.framesPerSecond = 10}, sent());
    const service::Camera annas({.framesPerSecond = 10}, server("relay").stream(u"anna"_s));
    const auto other = LiveStreamManager::getInstance()->createDownStream();
    other->play(u"anna"_s);
    // Both streams have come over the one connection by now, which shows that another does no
    // harm. The loss is then found within 10 s instead of after a long silence.
    EXPECT_EQ(lossesIn(5), 0);
    sent().loseViewers();
    EXPECT_EQ(lossesIn(10, true), 1);
}

}  // namespace
}  // namespace aulivo
