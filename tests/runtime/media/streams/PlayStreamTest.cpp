/*
 * Drives a PlayStream through a ScriptedChannel that takes the place of a server. The tests hand
 * in statuses, media and data, let time pass in steps, and then compare the commands sent, the
 * buffer length asked for, the stream's time, its pictures and the events heard. The channel
 * answers nothing by itself, so a seek stays open until a test gives its status. With several
 * seeks open, each Seek.Notify answers the oldest, and media that follows it belongs to that
 * seek's place.
 */
#include "runtime/media/streams/PlayStream.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cmath>

#include "ScriptedChannel.h"
#include "runtime/media/codecs/MediaTag.h"
#include "runtime/media/pictures/PictureFeed.h"
#include "runtime/media/testMedia.h"
#include "runtime/rtmp/ControlMessage.h"
#include "runtime/rtmp/StatusEvent.h"
#include "runtime/time/Clock.h"
#include "support/Heard.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using ::testing::ElementsAre;
using testing::letPass;
using testing::ScriptedChannel;
using testing::testMedia;

class PlayStreamTest : public ::testing::Test {
protected:
    PlayStreamTest()
    {
        // Only what follows the first dot is kept, so NetStream.Play.Start is heard as Play.Start.
        // Codes that come through onPlayStatus are added whole, which is why the expected lists
        // hold both forms.
        heard.listenTo<StatusEvent>(*stream, {StatusEvent::netStatus},
                                    [](const StatusEvent& event) { return event.code().section(u'.', 1); });
        // These 300 ms decide when the buffer counts as full, and many of the ranges received
        // below are chosen to stay under or go over them.
        stream->setBufferTime(0.3);
    }

    /// The file's messages from one moment up to another.
    void receive(double fromMs, double untilMs, std::uint32_t lateMs = 0)
    {
        for (RtmpMessage message : std::vector(testMedia("libx264", "aac", 44'100, {"-bf", "2"}))) {
            if (message.type == RtmpMessage::Type::DataAmf0 || message.timestamp < fromMs ||
                message.timestamp >= untilMs)
                continue;
            message.timestamp += lateMs;
            channel->onMedia(message);
        }
    }

    // Leaves the stream near 0.5 seconds with about as much again in the buffer, and forgets the
    // events so far, so that a test hears only what it causes itself.
    void playToTheMiddle(PlayRange range = {})
    {
        stream->play(u"film"_s, range);
        channel->status("NetStream.Play.Start");
        receive(0, 1000);
        letPass(500);
        heard.clear();
    }

    void listenForTheEnd()
    {
        stream->client()->set(u"onPlayStatus"_s, [this](const auto& arguments) {
            heard += arguments[0]["code"].toText();
            return Value();
        });
    }

    void tellTheEnd()
    {
        channel->onData({u"onPlayStatus"_s, Value::record({{u"code"_s, u"NetStream.Play.Complete"_s}})}, 50);
    }

    // Pauses and resumes without any time between, then confirms it. Whatever is received next is
    // thus the first thing after a rest.
    void restForAMoment()
    {
        stream->pause();
        stream->resume();
        channel->status("NetStream.Unpause.Notify");
    }

    std::shared_ptr<ScriptedChannel> channel = make<ScriptedChannel>();
    std::shared_ptr<PlayStream> stream = make<PlayStream>(channel);
    testing::Heard heard;
};

TEST_F(PlayStreamTest, asksForLiveAndRecordedStreams)
{
    stream->play(u"a"_s);
    stream->play(u"b"_s, PlayRange::live());
    stream->play(u"c"_s, PlayRange::recorded(1.5, 2));
    stream->play({u"d"_s, PlayRange::recorded(), u"switch"_s, 7.5});
    // Seconds are sent as milliseconds: recorded(1.5, 2) becomes 1500 and 2000.
    EXPECT_EQ(channel->commands[0], u"play(a,-2000,-1000,true)"_s);
    EXPECT_EQ(channel->commands[1], u"play(b,-1000,-1000,true)"_s);
    EXPECT_EQ(channel->commands[2], u"play(c,1500,2000,true)"_s);
}

TEST_F(PlayStreamTest, asksForMuchOnlyOnceItIsWhereItIsWanted)
{
    stream->play(u"film"_s);
    channel->onUserControl(controlMessage::StreamIsRecorded);
    channel->status("NetStream.Play.Start");
    stream->seek(1);
    channel->status("NetStream.Seek.Notify");
    // On the way to second 1 only a little is asked for. Once the messages have gone past that
    // place, the stream asks for more than two seconds.
    EXPECT_LT(channel->bufferLength, 500U);
    receive(0, 2000);
    letPass(100);
    EXPECT_GT(channel->bufferLength, 2000U);

    stream->play(u"talk"_s, PlayRange::live());
    channel->status("NetStream.Play.Start");
    EXPECT_GT(channel->bufferLength, 8000U);
}

/// Only what is needed there, however late the place was before.
TEST_F(PlayStreamTest, asksForLittleWhereARecordingHasNothingAtFirst)
{
    stream->play(u"film"_s, PlayRange::recorded(200));
    channel->status("NetStream.Play.Start");
    receive(0, 2000, 200'000);
    letPass(500);
    stream->seek(5);
    channel->status("NetStream.Seek.Notify");
    for (int passedMs = 0; passedMs < 3000; passedMs += 100) {
        letPass(100);
        stream->questionAnswered(clock::now() - 100, true);
        // A length still reckoned from the old place at 200 seconds would come near 195'000 here.
        ASSERT_LT(channel->bufferLength, 20'000U) << passedMs;
    }
    EXPECT_NEAR(stream->time(), 8, 0.5);
}

/// There may be nothing before what comes first then: it isn't asked for.
TEST_F(PlayStreamTest, standsWhereItWasSentUntilItsServerBeginsLate)
{
    stream->play(u"film"_s, PlayRange::recorded());
    channel->status("NetStream.Play.Start");
    stream->seek(5);
    channel->status("NetStream.Seek.Notify");
    stream->setHeld(true);
    for (int passedMs = 0; passedMs < 2500; passedMs += 100) {
        letPass(100);
        stream->questionAnswered(clock::now() - 100, false);
        ASSERT_EQ(stream->state(), PlayStream::State::Gathering) << passedMs;
    }
    // These are stamped 10 to 11 seconds though 5 was sought. No further seek may go out, and the
    // time has to run on from 5 instead of leaping to 10.
    receive(0, 1000, 10'000);
    stream->setHeld(false);
    letPass(100);
    EXPECT_EQ(channel->commands.last(), u"seek(5000)"_s);
    EXPECT_NEAR(stream->time(), 5.1, 0.01);
}

TEST_F(PlayStreamTest, tellsWhenItsFirstCameAlsoAfterALongSilence)
{
    stream->play(u"film"_s, PlayRange::recorded());
    channel->status("NetStream.Play.Start");
    letPass(10'000);
    EXPECT_EQ(stream->state(), PlayStream::State::Silent);
    // Zero stands for nothing having arrived yet, so the first message must give more than that
    // even after the stream has been found silent.
    EXPECT_EQ(stream->arrivesSinceMs(), 0);
    receive(0, 1000, 11'000);
    EXPECT_GT(stream->arrivesSinceMs(), 0);
}

TEST_F(PlayStreamTest, goesOnAfterARestWhereTheFileTellsNoSoundKeyFrames)
{
    stream->play(u"film"_s, PlayRange::recorded());
    channel->status("NetStream.Play.Start");
    // Neither value can be a place in a film, and comparisons with NaN are false. The last command
    // has to remain the pause call of the rest, with no seek after it.
    const Value times = Value::list({std::nan(""), INFINITY});
    channel->onData({u"onMetaData"_s, Value::record({{u"keyframes"_s, Value::record({{u"times"_s, times}})}})}, 0);
    receive(0, 1000);
    letPass(500);
    restForAMoment();
    receive(1000, 2000);
    EXPECT_TRUE(channel->commands.last().startsWith(u"pause("_s)) << channel->commands.last().toStdString();
}

/// What comes first after a rest may be from elsewhere: the server is sent back, and had nothing before it.
TEST_F(PlayStreamTest, goesOnWhereTheServerIsSentBackIntoASilence)
{
    playToTheMiddle(PlayRange::recorded());
    restForAMoment();
    letPass(1500);
    // Stamped 30 seconds, far from where the rest began, so the server is sent back.
    receive(0, 1000, 30'000);
    ASSERT_TRUE(channel->commands.last().startsWith(u"seek("_s)) << channel->commands.last().toStdString();
    letPass(1000);
    const double before = stream->time();
    channel->status("NetStream.Seek.Notify");
    letPass(2000);
    // Nothing has come since the seek was confirmed, yet the time runs on through the silence.
    // When messages from second 1 do arrive below, it returns to them.
    EXPECT_NEAR(stream->time(), before + 2, 0.2);
    receive(1000, 2000);
    EXPECT_NEAR(stream->time(), 1, 0.2) << "there was something after all";
}

/// As from a server that begins at the next key frame.
TEST_F(PlayStreamTest, doesNotGoBlankForAMomentUntilTheFirstPictureOfAPlace)
{
    playToTheMiddle(PlayRange::recorded());
    ASSERT_TRUE(stream->pictures()->picture());
    stream->seek(5);
    channel->status("NetStream.Seek.Notify");
    // The first picture lies 600 ms after the place sought, so the old one has to bridge that gap.
    receive(0, 1000, 5600);
    for (int passedMs = 0; passedMs < 1000; passedMs += 100) {
        ASSERT_TRUE(stream->pictures()->picture()) << passedMs;
        letPass(100);
    }
}

TEST_F(PlayStreamTest, showsNothingOfAnotherPlaceThanTheOneThatIsWantedLast)
{
    int shown = 0;
    stream->pictures()->addEventListener(PictureFeed::pictureChanged, [&] { ++shown; });
    stream->play(u"film"_s, PlayRange::recorded());
    stream->seek(1);
    // Only the play command has gone out; the seek is held back until Play.Start.
    EXPECT_EQ(channel->commands.size(), 1) << "it has to begin first";
    channel->status("NetStream.Play.Start");
    receive(0, 900);
    stream->seek(1.5);
    // This answers the seek to 1, which the one to 1.5 has already overtaken, so what follows must
    // stay unseen. Only the second notice belongs to the place wanted.
    channel->status("NetStream.Seek.Notify");
    receive(1000, 1500);
    letPass(500);
    EXPECT_EQ(shown, 0);
    channel->status("NetStream.Seek.Notify");
    receive(1000, 2000);
    EXPECT_TRUE(testing::waitFor([&] { return shown > 0; }));
    EXPECT_NEAR(stream->time(), 1.5, 0.1);
}

TEST_F(PlayStreamTest, isOnItsWayUntilItIsThereAndNotWhenItRunsDry)
{
    stream->play(u"film"_s, PlayRange::recorded());
    channel->status("NetStream.Play.Start");
    stream->seek(1);
    channel->status("NetStream.Seek.Notify");
    receive(0, 800);
    EXPECT_EQ(stream->state(), PlayStream::State::OnItsWay);
    // Up to 800 the messages fell short of second 1. Up to 1500 they pass it by more than the 300
    // ms of the buffer.
    receive(800, 1500);
    EXPECT_EQ(stream->state(), PlayStream::State::There);
    letPass(2000);
    EXPECT_EQ(stream->state(), PlayStream::State::Silent) << "there may be nothing to see for a while";
}

TEST_F(PlayStreamTest, tellsHowTheBufferFares)
{
    stream->play(u"film"_s);
    channel->status("NetStream.Play.Start");
    EXPECT_EQ(stream->time(), 0);
    // Just under 300 ms, so nothing but the start is told. The next 110 ms fill the buffer, and
    // the time begins to run from there.
    receive(0, 290);
    EXPECT_EQ(heard.take(), QStringList{u"Play.Start"_s});
    receive(290, 400);
    EXPECT_EQ(heard.take(), QStringList{u"Buffer.Full"_s});
    letPass(200);
    EXPECT_NEAR(stream->time(), 0.2, 0.001);
    // Only about 0.4 seconds had come and 0.2 of them were played, so the buffer runs dry during
    // this second.
    letPass(1000);
    EXPECT_EQ(heard.take(), QStringList{u"Buffer.Empty"_s});
    EXPECT_EQ(stream->bufferLength(), 0);
    receive(400, 1000);
    EXPECT_EQ(heard.take(), QStringList{u"Buffer.Full"_s});
}

TEST_F(PlayStreamTest, isLiveAgainRightAfterAGap)
{
    for (const bool isPaused : {false, true}) {
        SCOPED_TRACE(isPaused ? "paused" : "no data");
        playToTheMiddle();
        if (isPaused)
            stream->pause();
        letPass(10'000);
        stream->resume();
        // Stamped 11 to 12 seconds, as from a live source that went on during the gap. The time
        // has to leap there instead of staying ten seconds behind.
        receive(1000, 2000, 10'000);
        letPass(700);
        EXPECT_GT(stream->time(), 11);
    }
}

TEST_F(PlayStreamTest, reportsTheEndOnceAllHasBeenPlayed)
{
    listenForTheEnd();
    playToTheMiddle();
    receive(1000, 2000);
    tellTheEnd();
    channel->status("NetStream.Play.Stop");
    // From 0.5 this leads to about 1.8, short of the two seconds received. The server's stop is
    // passed on already, but the completion has to wait for the rest to be played.
    letPass(1300);
    EXPECT_EQ(heard.take(), QStringList{u"Play.Stop"_s});
    letPass(5000);
    EXPECT_EQ(heard.take(), QStringList{u"NetStream.Play.Complete"_s});
}

/// A short file is never held long enough to play by itself.
TEST_F(PlayStreamTest, reportsTheEndAlsoWhereItsServerTellsItBeforeTheLastSound)
{
    listenForTheEnd();
    stream->play(u"jingle"_s, PlayRange::recorded());
    channel->status("NetStream.Play.Start");
    // Both halves together last 200 ms, less than the 300 the buffer wants, so it can't start by
    // being full. The end is told between them, and the second half must still be taken in.
    receive(0, 100);
    tellTheEnd();
    receive(100, 200);
    for (int passedMs = 0; passedMs < 5000; passedMs += 100) {
        letPass(100);
        stream->questionAnswered(clock::now() - 100, true);
    }
    EXPECT_TRUE(heard.take().contains(u"NetStream.Play.Complete"_s));
}

/// Else it would have to remember each time, for as long as the viewer pauses.
TEST_F(PlayStreamTest, reportsTheEndOnceHoweverOftenItsServerTellsItToWhoPauses)
{
    listenForTheEnd();
    playToTheMiddle();
    stream->pause();
    for (int times = 0; times < 5; ++times)
        tellTheEnd();
    // Forgotten before the stream resumes, so the completion must come afterwards, and five
    // tellings must not give five of them.
    heard.clear();
    stream->resume();
    letPass(5000);
    EXPECT_EQ(heard.take(), QStringList{u"NetStream.Play.Complete"_s});
}

/// Where pictures are sent in another order than they are seen, the last one is due after all have been sent.
TEST_F(PlayStreamTest, showsTheLastPictureOfAFilmWithoutSound)
{
    stream->play(u"film"_s, PlayRange::recorded());
    channel->status("NetStream.Play.Start");
    for (const RtmpMessage& message : std::vector(testMedia("libx264", "aac", 44'100, {"-bf", "2"}))) {
        if (message.type == RtmpMessage::Type::Video)
            channel->onMedia(message);
    }
    channel->status("NetStream.Play.Stop");
    letPass(5000);
    EXPECT_EQ(stream->pictures()->picture()->frame().best_effort_timestamp, 2040);
    // No planned call may be left once the last picture is shown, or the stream would go on waking
    // up for nothing.
    EXPECT_EQ(Schedule::instance().plannedCalls(), 0U) << "it still waits for a picture";
}

TEST_F(PlayStreamTest, seeksWithoutTroubleAndFillsAgain)
{
    playToTheMiddle();
    stream->seek(1.5);
    // The half second in the buffer would have run out long ago, but no Buffer.Empty may be told
    // while a seek is open.
    letPass(3000);
    EXPECT_EQ(heard.take(), QStringList());
    channel->status("NetStream.Seek.Notify");
    receive(1500, 2000);
    EXPECT_EQ(heard.take(), QStringList({u"Seek.Notify"_s, u"Buffer.Full"_s}));
    EXPECT_NEAR(stream->time(), 1.5, 0.03);
}

TEST_F(PlayStreamTest, playsOnWhereItIsWhenTheServerRefusesASeek)
{
    playToTheMiddle();
    EXPECT_TRUE(stream->isReady());
    stream->seek(1.5);
    EXPECT_FALSE(stream->isReady());
    channel->status("NetStream.InvalidArg");
    EXPECT_TRUE(stream->isReady());
    // The refused seek left the time at 0.5, so 100 ms later it is 0.6.
    letPass(100);
    EXPECT_NEAR(stream->time(), 0.6, 0.03);
}

TEST_F(PlayStreamTest, goesElsewhereThoughTheServerNeverCameToTheLastPlace)
{
    playToTheMiddle();
    stream->seek(1.5);
    channel->onStatus(Value::record({{"level", "error"}, {"code", "NetStream.Seek.InvalidTime"}}));
    EXPECT_TRUE(stream->isReady());
    stream->seek(1.4);
    // The seek to 1.4 is never answered. After such a wait it must not keep the next one from
    // being sent.
    letPass(6000);
    stream->seek(1);
    EXPECT_EQ(channel->commands.last(), u"seek(1000)"_s);
    channel->status("NetStream.Seek.Notify");
    receive(1000, 1600);
    letPass(1);
    EXPECT_NEAR(stream->time(), 1, 0.03);
}

TEST_F(PlayStreamTest, staysCompleteWhenTheServerHangsUpBehindTheEnd)
{
    listenForTheEnd();
    stream->play(u"film"_s, PlayRange::recorded());
    channel->status("NetStream.Play.Start");
    constexpr double behindTheLastPicture = 2.5;
    // The film's last picture is stamped 2040, so no picture ever reaches this place, and the end
    // has to count as arriving.
    stream->seek(behindTheLastPicture);
    channel->status("NetStream.Seek.Notify");
    receive(0, 5000);
    tellTheEnd();
    channel->status("NetStream.Play.Stop");
    // Forgotten just before the connection goes, so the completion has to be told although the
    // server has hung up.
    heard.clear();
    channel->onClosed();
    letPass(100);
    EXPECT_TRUE(heard.take().contains(u"NetStream.Play.Complete"_s));
    EXPECT_TRUE(stream->pictures()->picture());
}

TEST_F(PlayStreamTest, isHeldWithoutAWordToTheServer)
{
    playToTheMiddle();
    const auto told = channel->commands;
    stream->setHeld(true);
    const double heldAt = stream->time();
    letPass(3000);
    EXPECT_EQ(stream->time(), heldAt);
    stream->setHeld(false);
    letPass(100);
    EXPECT_NEAR(stream->time(), heldAt + 0.1, 0.01);
    EXPECT_EQ(channel->commands, told);
}

TEST_F(PlayStreamTest, showsAnotherPlaceWhileItRests)
{
    playToTheMiddle();
    stream->pause();
    stream->seek(1.2);
    // The last command is the seek, and the one before it lets the paused server go on. It is
    // paused again only after enough has arrived for the new place.
    EXPECT_TRUE(channel->commands.at(channel->commands.size() - 2).startsWith(u"pause(false"_s)) << "else none comes";
    // Takes the old picture away, so that the wait below can only be met by a new one.
    stream->pictures()->show(nullptr);
    channel->status("NetStream.Seek.Notify");
    receive(1000, 1700);
    EXPECT_TRUE(channel->commands.last().startsWith(u"pause(true,1"_s));
    EXPECT_TRUE(testing::waitFor([&] { return stream->pictures()->picture() != nullptr; }));
    EXPECT_NEAR(stream->time(), 1.2, 0.001);
}

TEST_F(PlayStreamTest, showsTheSoughtPictureAlsoWhenItIsPausedAtOnce)
{
    playToTheMiddle();
    stream->seek(1.2);
    channel->status("NetStream.Seek.Notify");
    stream->pause();
    EXPECT_FALSE(channel->commands.last().startsWith(u"pause"_s)) << "a paused server sends no picture";
    int shown = 0;
    stream->pictures()->addEventListener(PictureFeed::pictureChanged, [&] { ++shown; });
    receive(1000, 1700);  // from the key frame on
    EXPECT_TRUE(channel->commands.last().startsWith(u"pause(true,1"_s));
    EXPECT_TRUE(heard.take().contains(u"Buffer.Full"_s));
    EXPECT_TRUE(testing::waitFor([&] { return shown > 0; }));
    const double position = static_cast<double>(stream->pictures()->picture()->frame().best_effort_timestamp);
    // The picture that belongs to 1200 is the last one stamped no later than that; the range
    // leaves 40 ms between pictures. Those from the key frame up to it must not be shown, hence a
    // single change even after another second.
    EXPECT_GT(position, 1160);
    EXPECT_LE(position, 1200);
    letPass(1000);
    EXPECT_EQ(shown, 1);
    EXPECT_NEAR(stream->time(), 1.2, 0.001);

    stream->resume();
    EXPECT_TRUE(channel->commands.last().startsWith(u"pause(false,1"_s));
    letPass(100);
    EXPECT_NEAR(stream->time(), 1.3, 0.001);
}

/// Servers don't always send without a break.
TEST_F(PlayStreamTest, showsNothingFromTheWayToThePlaceWhereItIsPaused)
{
    playToTheMiddle(PlayRange::recorded());
    stream->seek(1.5);
    stream->pause();
    channel->status("NetStream.Seek.Notify");
    // Ends 300 ms short of the place. During the break that follows, the last of these must not be
    // taken for the picture sought.
    receive(1000, 1200);
    for (int passedMs = 0; passedMs < 400; passedMs += 50) {
        letPass(50);
        stream->questionAnswered(clock::now() - 20, stream->hasBegun());
    }
    receive(1200, 2000);
    letPass(100);
    EXPECT_NEAR(static_cast<double>(stream->pictures()->picture()->frame().best_effort_timestamp), 1500, 40);
}

/// That may be the film's first, or some server's next key frame.
TEST_F(PlayStreamTest, showsTheNextPictureWhereItIsPausedShortlyBefore)
{
    constexpr int placeMs = 5000;
    for (const auto& [nextMs, isShown] : {std::pair(5500, true), {7000, false}}) {
        SCOPED_TRACE(nextMs);
        playToTheMiddle(PlayRange::recorded());
        stream->seek(placeMs / 1000.0);
        stream->pause();
        channel->status("NetStream.Seek.Notify");
        letPass(1000);
        stream->questionAnswered(clock::now() - 20, true);
        receive(0, 1000, static_cast<std::uint32_t>(nextMs));
        letPass(500);
        const auto seen = stream->pictures()->picture();
        // A first picture 500 ms behind the place is shown in its stead, one 2000 ms behind is
        // not. The picture from before the seek must be gone by then, or the second case would
        // still find one.
        ASSERT_EQ(seen != nullptr, isShown);
        if (seen) {
            EXPECT_NEAR(static_cast<double>(seen->frame().best_effort_timestamp), nextMs, 80);
        }
    }
}

TEST_F(PlayStreamTest, followsTheLastOfSeveralSeeks)
{
    playToTheMiddle();
    stream->seek(1);
    stream->seek(0.1);
    stream->pause();
    stream->resume();
    // Answers the seek to 1, so the second from 1000 on is passed over. The pause and resume in
    // between must not make the stream forget that another answer is due.
    channel->status("NetStream.Seek.Notify");
    receive(1000, 1600);
    channel->status("NetStream.Seek.Notify");
    receive(0, 500);
    letPass(1);
    EXPECT_NEAR(stream->time(), 0.1, 0.03);
}

/// Some servers go on elsewhere after a rest; others have nothing to send for a while.
TEST_F(PlayStreamTest, sendsTheServerBackAfterARestOnlyIfItHasGoneElsewhere)
{
    struct Case {
        const char* what;
        bool sendsHeaders;
        int silentMs;
        bool isSentBack;
    };
    for (const auto& [what, sendsHeaders, silentMs, isSentBack] :
         {Case{"elsewhere", false, 0, true}, Case{"elsewhere, with headers", true, 0, true},
          Case{"a desktop that stood still", false, 9000, false}}) {
        SCOPED_TRACE(what);
        playToTheMiddle(PlayRange::recorded());
        restForAMoment();
        for (const RtmpMessage& message : std::vector(testMedia("libx264", "aac", 44'100, {"-bf", "2"}))) {
            const auto tag = message.type == RtmpMessage::Type::Video ? VideoTag::parse(message.body) : std::nullopt;
            // Headers carry no picture, so they must not pass for the first thing after the rest
            // and hide the leap that follows them.
            if (sendsHeaders && tag && tag->content == VideoTag::Content::Header)
                channel->onMedia(message);
        }
        letPass(silentMs);
        // Stamped 10 seconds, nine later than where the messages left off. Right after the rest
        // that is a leap, but after nine seconds of silence it is just what a server that stood
        // still would send.
        receive(1000, 1100, 9000);
        EXPECT_EQ(channel->commands.last().startsWith(u"seek("_s), isSentBack);
    }
}

/// Pictures of a shared desktop may lie far apart.
TEST_F(PlayStreamTest, learnsThatTheServerGoesOnWellAfterARest)
{
    stream->play(u"desktop"_s, PlayRange::recorded());
    channel->status("NetStream.Play.Start");
    receive(0, 1000);
    for (const int rest : {1, 2, 3}) {
        restForAMoment();
        receive(1000, 1040, static_cast<std::uint32_t>(rest) * 1000);
        // Each rest is followed by messages a second later than the last ones. The first time the
        // server is sent back, and the same gap comes again, so it was real; after the second and
        // third rest the stream has to trust the server.
        EXPECT_EQ(channel->commands.last().startsWith(u"seek("_s), rest == 1) << rest;
        if (rest > 1)
            continue;
        channel->status("NetStream.Seek.Notify");
        receive(0, 1000);
        receive(1000, 1040, 1000);
    }
}

TEST_F(PlayStreamTest, showsPicturesInTime)
{
    stream->play(u"film"_s);
    // No Play.Start was given: the messages alone are enough to begin.
    receive(0, 2000);
    ASSERT_TRUE(testing::waitFor([this] { return stream->pictures()->picture() != nullptr; }));
    letPass(1800);
    EXPECT_GE(stream->framesPerSecond(), 23);
    EXPECT_EQ(stream->pictures()->picture()->size(), QSize(160, 120));
    EXPECT_LT(stream->statistics()->droppedFrames, 3);
}

TEST_F(PlayStreamTest, handsDataOverOnArrivalAndCountsIt)
{
    stream->client()->set(u"onMulticast"_s, [this](const auto& arguments) {
        heard += arguments[0].toText();
        return Value();
    });
    stream->play(u"talk"_s);
    channel->onData({u"onMulticast"_s, u"hello"_s}, 30);
    channel->onData({u"unknown"_s, u"nobody"_s}, 12);
    EXPECT_EQ(heard.take(), QStringList{u"hello"_s});
    // Nobody listens to the second message, but its 12 bytes count along with the 30 of the first.
    EXPECT_EQ(stream->statistics()->dataBytes, 42);
}

TEST_F(PlayStreamTest, remembersTheFillRateOfAFullBuffer)
{
    stream->play(u"film"_s);
    for (int i = 0; i < 8; ++i)
        channel->onMedia(
            {RtmpMessage::Type::Video, 0, static_cast<std::uint32_t>(i * 1000), QByteArray(50'000, '\x12')});
    letPass(1000);
    // Eight messages of 50'000 bytes came within this second. Later only one comes each second, so
    // the current rate falls to 50'000 while the greatest stays.
    EXPECT_EQ(stream->statistics()->videoBytesPerSecond, 400'000);
    for (int i = 8; i < 40; ++i) {
        channel->onMedia(
            {RtmpMessage::Type::Video, 0, static_cast<std::uint32_t>(i * 1000), QByteArray(50'000, '\x22')});
        letPass(1000);
    }
    EXPECT_EQ(stream->statistics()->videoBytesPerSecond, 50'000);
    EXPECT_EQ(stream->statistics()->maxBytesPerSecond, 400'000);
}

TEST_F(PlayStreamTest, isHarmlessWithoutPlayingAndWithoutConnection)
{
    stream->close();
    stream->pause();
    stream->seek(5);
    // Before the first play there is nothing to close, pause or seek, so no command may reach the
    // channel.
    EXPECT_THAT(channel->commands, ElementsAre());
    playToTheMiddle();
    stream->close();
    stream->close();
    EXPECT_EQ(channel->commands.count(u"closeStream()"_s), 1);
    letPass(5000);
    // A closed stream no longer tells that its buffer runs empty, though half a second was left in
    // it. Only the loss of the connection is still told, and with it the statistics go.
    EXPECT_EQ(heard.take(), QStringList());
    channel->close();
    channel->onClosed();
    EXPECT_EQ(heard.take(), QStringList{u"Connect.Closed"_s});
    EXPECT_FALSE(stream->statistics());
}

}  // namespace
}  // namespace aulivo
