/*
 * Drives an adaptive stream over a scripted channel and checks which variant it asks for and when.
 * The fixture supplies the statistics, feeds audio to fill the buffer and lets time pass, which
 * plays the buffer down again. A request for another variant is heard as "to 800"; it is complete,
 * heard as "at 800", once the channel reports the transition. Tests therefore have to call
 * changeOver before they can expect the next change.
 */
#include "net/video/AdaptiveBitrateDynamicStream.h"

#include <gtest/gtest.h>

#include <QTemporaryDir>

#include "runtime/media/codecs/MediaTag.h"
#include "runtime/media/streams/ScriptedChannel.h"
#include "runtime/object/Error.h"
#include "service/media/TestMovie.h"
#include "service/rtmp/Recording.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;

using Item = AdaptiveBitrateDynamicStreamItem;
using Event = AdaptiveBitrateDynamicStreamEvent;

// Long enough for one decision of the stream. The test with the slow machine also needs that
// decision to fall within the last 100 ms.
constexpr double decisionMs = 3200;

class AdaptiveBitrateDynamicStreamTest : public ::testing::Test {
protected:
    AdaptiveBitrateDynamicStreamTest()
    {
        PlayStream::setStatisticsSource([this](const PlayStream&) { return measured; });
        stream->addEventListener(Event::WILL_CHANGE_BIT_RATE,
                                 [this](Event& event) { heard.append(u"to %1"_s.arg(event.bitRate)); });
        stream->addEventListener(Event::DID_CHANGE_BIT_RATE,
                                 [this](Event& event) { heard.append(u"at %1"_s.arg(event.bitRate)); });
    }
    // The source is static and its lambda holds this fixture, so a stream of a later test would
    // otherwise call into a destroyed object.
    ~AdaptiveBitrateDynamicStreamTest() override { PlayStream::setStatisticsSource({}); }

    static Item video(double startRate = 0)
    {
        // The variants are added in neither rising nor falling order, so a choice by position
        // would show.
        Item item;
        item.addStream("middle", 800, 480);
        item.addStream("high", 1500, 720);
        item.addStream("low", 300, 240);
        item.startRate = startRate;
        return item;
    }

    // Kilobits of 1024 bits become bytes: 5000 gives 640000 bytes per second, 900 gives 115200.
    void measure(double kbitPerSecond) { measured->maxBytesPerSecond = kbitPerSecond * 1024 / 8; }

    // Ends with half a second held and an empty list, so that a test sees only the changes that
    // come after the start.
    void start(double startRate, double bandwidth)
    {
        measure(bandwidth);
        stream->startPlay(video(startRate));
        channel->status("NetStream.Play.Start");
        hold(0.5);
        heard.clear();
    }

    /// Silence arrives until so much is held.
    void hold(double seconds)
    {
        // The buffer is topped up to the given length, not extended by it: hold(7) after start
        // adds about 6.5 seconds. Each tag is stamped 100 ms after the last, and the stamps go on
        // rising across calls.
        const AudioTag silence{.codec = AudioTag::Codec::ALaw, .sampleRate = 8000, .data = "\xD5\xD5"};
        while (stream->bufferLength() < seconds)
            channel->onMedia({RtmpMessage::Type::Audio, 1, arrivedMs += 100, silence.toBody()});
    }

    void changeOver() { channel->status("NetStream.Play.Transition"); }

    std::shared_ptr<testing::ScriptedChannel> channel = make<testing::ScriptedChannel>();
    std::shared_ptr<AdaptiveBitrateDynamicStream> stream = make<AdaptiveBitrateDynamicStream>(channel);
    std::optional<StreamStatistics> measured = StreamStatistics();
    std::uint32_t arrivedMs = 0;
    QStringList heard;
};

TEST_F(AdaptiveBitrateDynamicStreamTest, beginsWithTheVariantThatFits)
{
    EXPECT_EQ(video().initBitRate(), 800);
    Item costly;
    costly.addStream("a", 1200, 0);
    // A variant whose rate is not a number is not taken, which leaves one; its 1200 is not offered
    // as an initial rate.
    costly.addStream("b", std::nan(""), 0);
    EXPECT_EQ(costly.streams().size(), 1);
    EXPECT_EQ(costly.initBitRate(), 0);

    // The highest variant that fits is taken, or the lowest if none does: a start rate of 1000
    // gives 800, and 100 gives 300. A fixed resolution overrules the rate, so 500 picks the
    // variant of 480 although 1500 was asked for. The upper limit caps the choice in the same way:
    // 600 allows 480, while 100 is below all three and leaves 300.
    const struct {
        double startRate, fixedResolution, limit, rate;
    } cases[] = {
        {0, 0, 0, 300},   {800, 0, 0, 800},    {1000, 0, 0, 800},   {100, 0, 0, 300},    {1500, 500, 0, 800},
        {0, 100, 0, 300}, {1500, 0, 480, 800}, {1500, 0, 600, 800}, {1500, 0, 100, 300},
    };
    for (const auto& [startRate, fixedResolution, limit, rate] : cases) {
        const auto played = make<AdaptiveBitrateDynamicStream>(channel);
        played->setUpperLimitResolution(limit);
        played->startPlay(video(startRate), fixedResolution);
        EXPECT_EQ(played->currentStreamBitRate(), rate) << startRate << ' ' << fixedResolution << ' ' << limit;
        EXPECT_EQ(played->getManualSwitchMode(), fixedResolution > 0);
    }
    EXPECT_THROW(stream->play({"low", {}, "switch", {}}), Error);
}

TEST_F(AdaptiveBitrateDynamicStreamTest, climbsOnceEnoughIsHeld)
{
    start(300, 5000);
    // The line would carry 1500, but after 3.2 seconds of playing only about 3.8 of the 7 are
    // left, too few to climb. From 12 seconds about 8.8 remain, and the change is asked for.
    hold(7);
    letPass(decisionMs);
    EXPECT_TRUE(heard.isEmpty());
    hold(12);
    letPass(decisionMs);
    EXPECT_EQ(heard, QStringList("to 1500"));
    changeOver();
    EXPECT_EQ(heard, QStringList({"to 1500", "at 1500"}));
    EXPECT_EQ(stream->bufferTime(), 8);
}

TEST_F(AdaptiveBitrateDynamicStreamTest, goesDownToWhatTheLineCarries)
{
    start(1500, 5000);
    hold(12);
    // 900 still carries the variant of 800 but not that of 1500.
    measure(900);
    letPass(decisionMs);
    EXPECT_EQ(heard, QStringList("to 800"));
    letPass(decisionMs);
    EXPECT_EQ(heard.size(), 1) << "one change at a time";
    changeOver();
    heard.clear();
    // No audio has arrived since the 12 seconds were held, so about 12 - 3.2 - 3.2 - 3 = 2.6
    // remain. The next step goes to 300 although the line would still carry 800.
    letPass(3000);
    ASSERT_LT(stream->bufferLength(), 4);
    letPass(decisionMs);
    EXPECT_EQ(heard, QStringList("to 300")) << "the buffer shrinks fast";
}

TEST_F(AdaptiveBitrateDynamicStreamTest, goesDownWhenItRunsDry)
{
    start(1500, 5000);
    // The half second from start is used up within this second, and the change comes without
    // waiting for a full decision period.
    letPass(1000);
    EXPECT_EQ(heard, QStringList("to 800"));
    EXPECT_EQ(stream->bufferTime(), 0.3);
}

TEST_F(AdaptiveBitrateDynamicStreamTest, goesDownWhenTheMachineIsTooSlow)
{
    start(1500, 5000);
    const QTemporaryDir folder;
    service::TestMovie{160, 120, 10, 15, "flv", ""}.save(folder.filePath("movie"));
    const service::Recording movie(folder.filePath("movie"));
    // Only the video messages are passed on, to give the stream a frame rate.
    for (const auto& message : movie.messages()) {
        if (message.type == RtmpMessage::Type::Video)
            channel->onMedia(message);
    }
    letPass(decisionMs - 100);
    ASSERT_GT(stream->framesPerSecond(), 0);
    // The drops appear just before the decision is due, so that it meets all 100 of them at once.
    measured->droppedFrames = 100;
    letPass(100);
    EXPECT_EQ(heard, QStringList("to 800"));
}

TEST_F(AdaptiveBitrateDynamicStreamTest, asksForALongBufferOnlyWhenAPartOfItIsThere)
{
    start(300, 5000);
    // With 1.5 seconds held the wish for 8 is ignored and 0.3 stays; with 2 seconds held it is
    // granted. Seeking brings back the short buffer.
    hold(1.5);
    stream->setBufferTime(8);
    EXPECT_EQ(stream->bufferTime(), 0.3);
    hold(2);
    stream->setBufferTime(8);
    EXPECT_EQ(stream->bufferTime(), 8);
    stream->seek(5);
    EXPECT_EQ(stream->bufferTime(), 0.3);
}

TEST_F(AdaptiveBitrateDynamicStreamTest, obeysItsOwnerInManualMode)
{
    // A line of 100 carries not even the lowest variant, so only manual mode can keep the stream
    // from going down.
    start(1500, 100);
    stream->manualSwitchMode(true);
    hold(12);
    letPass(decisionMs);
    EXPECT_TRUE(heard.isEmpty());

    stream->switchToStreamResolution(500);
    EXPECT_EQ(stream->currentStreamName(), u"middle"_s);
    changeOver();
    // A rate below all variants changes nothing, whereas a resolution below all of them, as in the
    // next switch, takes the lowest.
    stream->switchToStreamRate(100);
    EXPECT_EQ(stream->currentStreamName(), u"middle"_s) << "there is none";
    stream->switchToStreamResolution(100);
    EXPECT_EQ(stream->currentStreamName(), u"low"_s);
    changeOver();

    stream->setUpperLimitResolution(480);
    stream->switchToStreamRate(1500);
    EXPECT_EQ(stream->currentStreamName(), u"middle"_s);
    changeOver();
    stream->setUpperLimitResolution(100);
    stream->switchToStreamRate(1500);
    EXPECT_EQ(stream->currentStreamName(), u"low"_s);
}

TEST_F(AdaptiveBitrateDynamicStreamTest, changesLaterWhenItMust)
{
    start(1500, 5000);
    stream->manualSwitchMode(true);
    heard.clear();
    stream->switchToStreamRate(800);
    // The flag makes this switch wait for the one under way. It starts as soon as that one has
    // changed over, which is why no "at 800" is heard between the two.
    stream->switchToStreamRate(300, true);
    EXPECT_EQ(heard, QStringList("to 800"));
    changeOver();
    EXPECT_EQ(heard, QStringList({"to 800", "to 300"}));
    changeOver();
    stream->switchToStreamRate(1500);
    changeOver();
    EXPECT_EQ(heard, QStringList({"to 800", "to 300", "at 300", "to 1500", "at 1500"})) << "not back to 300";
}

TEST_F(AdaptiveBitrateDynamicStreamTest, takesTheLowestVariantWhileNobodyLooks)
{
    stream->receiveVideo(false);
    EXPECT_TRUE(channel->commands.isEmpty()) << "nothing is played yet";
    start(1500, 5000);
    stream->manualSwitchMode(true);
    stream->receiveVideo(false);
    EXPECT_EQ(stream->currentStreamName(), u"low"_s);
    EXPECT_EQ(channel->commands.last(), u"receiveVideo(false)"_s);
    // The change to the low variant is still under way here, so the way back to the high one
    // starts only with the transition.
    stream->receiveVideo(true);
    changeOver();
    EXPECT_EQ(stream->currentStreamName(), u"high"_s) << "also when looked at again before it has changed over";
    changeOver();
    // The second round finds the low variant already playing and must not remember it as the one
    // to return to.
    for (int times = 0; times < 2; ++times) {
        stream->receiveVideo(false);
        changeOver();
    }
    stream->receiveVideo(true);
    EXPECT_EQ(stream->currentStreamName(), u"high"_s) << "however often it was switched off";
    changeOver();
    stream->receiveVideo(false);
    changeOver();
    // A choice made while the video is off is only noted. It replaces the high variant as the one
    // to return to.
    stream->switchToStreamResolution(480, true);
    EXPECT_EQ(stream->currentStreamName(), u"low"_s) << "still nobody looks";
    stream->receiveVideo(true);
    EXPECT_EQ(stream->currentStreamName(), u"middle"_s) << "what was chosen last";
}

TEST_F(AdaptiveBitrateDynamicStreamTest, staysWithTheOldVariantWhenAChangeFails)
{
    start(1500, 5000);
    QString told;
    stream->client()->set("onPlayStatus", [&](const auto& arguments) {
        told = arguments[0]["code"].toText();
        return Value();
    });
    stream->switchToStreamRate(800);
    // The failure arrives as data, not as a status. It has to reach the owner's handler, restore
    // the old name and free the stream for another try.
    channel->onData({"onPlayStatus", Value::record({{"code", "NetStream.Play.Failed"}})}, 50);
    EXPECT_EQ(told, u"NetStream.Play.Failed"_s);
    EXPECT_EQ(stream->currentStreamName(), u"high"_s);
    stream->switchToStreamRate(800);
    EXPECT_EQ(stream->currentStreamName(), u"middle"_s);
}

TEST_F(AdaptiveBitrateDynamicStreamTest, isSilentOnceClosedOrWithoutConnection)
{
    start(1500, 100);
    hold(12);
    // Without statistics only the buffer can cause a change. Its 12 seconds run out within these
    // 32, and since no transition follows, a single request is heard.
    measured.reset();
    letPass(10 * decisionMs);
    EXPECT_EQ(heard, QStringList("to 800")) << "for the dry buffer, nothing for measurements that aren't there";
    stream->close();
    heard.clear();
    letPass(10 * decisionMs);
    // A status that arrives after the close must not bring the stream back to life.
    channel->status("NetStream.Play.Start");
    EXPECT_TRUE(heard.isEmpty());
    EXPECT_EQ(stream->currentStreamBitRate(), 0);
}

}  // namespace
}  // namespace aulivo
