/*
 * Feeds a `PlayBuffer` with small tagged messages and checks where it places them in time and when
 * it plays. `add()` brings in media, `letPass()` moves the clock, `update()` reports whether the
 * buffer has filled or run dry, and `take()` hands out units with their positions. The first tests
 * deal with filling, pausing and lateness, later ones with odd timestamps, catching up, limits and
 * changes of stream. Where a test runs several cases on one buffer, `restart()` has to make it
 * forget the case before.
 */
#include "runtime/media/playing/PlayBuffer.h"

#include <gtest/gtest.h>

#include <functional>

#include "runtime/media/codecs/MediaTag.h"
#include "support/Usage.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using Change = PlayBuffer::Change;

// The content is the same for all, so a test can tell pictures apart only by the positions the
// buffer gives them.
RtmpMessage picture(std::uint32_t timestamp, bool isKeyFrame = false)
{
    VideoTag tag;
    tag.isKeyFrame = isKeyFrame;
    tag.data = "picture";
    return {RtmpMessage::Type::Video, 0, timestamp, tag.toBody()};
}

RtmpMessage sound(std::uint32_t timestamp)
{
    AudioTag tag;
    tag.data = "sound";
    return {RtmpMessage::Type::Audio, 0, timestamp, tag.toBody()};
}

// The framework makes a new fixture, and so a new buffer, for each test. Settings made before a
// loop are made once, and the cases in it share them.
class PlayBufferTest : public ::testing::Test {
protected:
    /// Pictures every 50 ms, a key frame each half second.
    void receive(int from, int to)
    {
        // The end isn't included: from 1000 to 1300 makes six pictures, the last one at 1250.
        for (int ms = from; ms < to; ms += 50)
            buffer.add(picture(static_cast<std::uint32_t>(ms), ms % 500 == 0));
    }

    PlayBuffer buffer;
};

TEST_F(PlayBufferTest, playsOnceFilledAndStandsStillWhenDry)
{
    buffer.setFillLength(300);
    // Reaches from 1000 to 1250, which is 50 ms short of the fill length. The picture at 1300
    // completes it.
    receive(1000, 1300);
    letPass(70);
    EXPECT_EQ(buffer.update(), Change::None);
    EXPECT_EQ(buffer.positionMs(), 1000);
    receive(1300, 1350);
    EXPECT_EQ(buffer.update(), Change::Filled);
    letPass(120);
    // Time counts from the moment it was filled, not from the first picture. Of the 300 ms held,
    // 180 are left.
    EXPECT_EQ(buffer.positionMs(), 1120);
    EXPECT_EQ(buffer.lengthMs(), 180);
    // The position is now 70 ms behind the last picture, which is still taken for its duration.
    // After 100 ms more it is 170 ms behind, and that is dry.
    letPass(250);
    EXPECT_EQ(buffer.update(), Change::None) << "the last picture lasts a while, too";
    letPass(100);
    EXPECT_EQ(buffer.update(), Change::RanDry);
    const double stoodAt = buffer.positionMs();
    letPass(5000);
    EXPECT_EQ(buffer.update(), Change::None);
    EXPECT_EQ(buffer.positionMs(), stoodAt);
    receive(1350, 1800);
    EXPECT_EQ(buffer.update(), Change::Filled);
}

/// As that of a camera which counts thirty pictures a second, and sends 29.97.
TEST_F(PlayBufferTest, getsNoLaterWhileASlowClockCounts)
{
    constexpr double slow = 0.999;
    constexpr int stepMs = 100;
    constexpr int halfAnHourMs = 1'800'000;
    buffer.setFillLength(300);
    for (int ms = 0; ms < halfAnHourMs; ms += stepMs) {
        // Over half an hour the sender's clock falls 1800 ms behind. A buffer that took each
        // timestamp at its word would end up that much later, almost twice what is allowed below.
        buffer.add(sound(static_cast<std::uint32_t>(ms * slow)));
        buffer.update();
        letPass(stepMs);
    }
    EXPECT_LT(buffer.latenessMs(), 1000);
}

TEST_F(PlayBufferTest, getsNoLaterWhereASendersTimeStandsStill)
{
    constexpr int stepMs = 100;
    constexpr int fillMs = 3000;
    const struct {
        const char* name;
        int sentMs, silentMs;
        double mostMs;  ///< of what isn't certain yet
    } cases[] = {
        {"its machine hangs", 15'000, 8000, 200},
        {"its microphone counts only what it sends", 4000, 2000, 4200},
    };
    buffer.setFillLength(fillMs);
    for (const auto& [name, sentMs, silentMs, mostMs] : cases) {
        SCOPED_TRACE(name);
        buffer.restart();
        for (int ms = 0; ms < 10 * sentMs; ms += stepMs) {
            // The timestamps go on after the silence as if there had been none. Nine silences add
            // up to 72 s in the first case and 18 s in the second, and the delay must not grow by
            // them.
            if (ms > 0 && ms % sentMs == 0) {
                letPass(silentMs);
                buffer.update();
            }
            buffer.add(sound(static_cast<std::uint32_t>(ms)));
            buffer.update();
            letPass(stepMs);
        }
        // The limits are 3200 and 7200 ms, so at most about one silence of the second kind may be
        // left in the delay at the end.
        EXPECT_LT(buffer.latenessMs(), fillMs + mostMs);
    }
}

TEST_F(PlayBufferTest, playsAShortFileToItsEndWithoutTrouble)
{
    buffer.setFillLength(2000);
    receive(0, 500);
    EXPECT_EQ(buffer.update(), Change::None);
    // Only 450 ms are there, and 2000 will never come. Being complete has to count as filled, or a
    // short file would never begin.
    buffer.setComplete(true);
    EXPECT_EQ(buffer.update(), Change::Filled);
    letPass(10'000);
    // Not `RanDry`, since nothing more is awaited. The position stops at the last picture.
    EXPECT_EQ(buffer.update(), Change::None);
    EXPECT_EQ(buffer.positionMs(), 450);
}

TEST_F(PlayBufferTest, fillsAndKeepsItsPlaceWhilePaused)
{
    buffer.setFillLength(300);
    buffer.setPaused(true);
    receive(0, 400);
    // Filling goes on during a pause and is reported, while the position waits at 0.
    EXPECT_EQ(buffer.update(), Change::Filled);
    letPass(1000);
    EXPECT_EQ(buffer.positionMs(), 0);
    buffer.setPaused(false);
    letPass(100);
    EXPECT_EQ(buffer.positionMs(), 100);
}

TEST_F(PlayBufferTest, beginsWhereItWasAskedToThoughTheKeyFrameLiesEarlier)
{
    buffer.setFillLength(200);
    buffer.restart(1300);
    // What counts is the stretch from 1300 on: up to 1400 that is 100 ms, although 400 ms are
    // held. The pictures at 1450 and 1500 bring it to 200.
    receive(1000, 1450);
    EXPECT_EQ(buffer.positionMs(), 1300);
    EXPECT_EQ(buffer.update(), Change::None);
    receive(1450, 1550);
    EXPECT_EQ(buffer.update(), Change::Filled);
    EXPECT_EQ(buffer.take(0).front().positionMs, 1000) << "needed to decode the rest";
}

TEST_F(PlayBufferTest, findsOutFromWhereAServerCounts)
{
    using Cause = PlayBuffer::Cause;
    // A first timestamp may count from the beginning of the file or from the start asked for, and
    // the buffer has to tell which. The cause matters, too: where 5000 was asked for and 0
    // arrives, that means 5000 after a play, but 0 after a seek, as a seek may lead back to an
    // earlier key frame.
    const struct {
        const char* name;
        int askedFor;
        Cause cause;
        int firstTimestamp;
        double firstPosition;
    } cases[] = {
        {"from the file's beginning", 60'000, Cause::Play, 52'000, 52'000},
        {"likewise, close to it", 1500, Cause::Play, 0, 0},
        {"from the start asked for", 5000, Cause::Play, 0, 5000},
        {"likewise, far into the file", 60'000, Cause::Play, 40, 60'040},
        {"likewise, with sound that begins just before it", 60'000, Cause::Play, -20, 59'980},
        {"back to the file's only key frame", 5000, Cause::Seek, 0, 0},
        {"likewise, from far into the file", 46'000, Cause::Seek, 0, 0},
    };
    buffer.setLive(false);
    for (const auto& [name, askedFor, cause, firstTimestamp, firstPosition] : cases) {
        SCOPED_TRACE(name);
        buffer.restart(askedFor, cause);
        receive(firstTimestamp, firstTimestamp + 200);
        // Playing begins at the place asked for, however far before it the first unit lies.
        EXPECT_NEAR(buffer.positionMs(), askedFor, 40);
        const auto units = buffer.take(10'000);
        ASSERT_EQ(units.size(), 4U);
        EXPECT_EQ(units.front().positionMs, firstPosition);
        EXPECT_EQ(units.back().positionMs, firstPosition + 150);
    }
}

/// Its first picture of all was of another place.
TEST_F(PlayBufferTest, placesPicturesRightOnceItsServerHasComeBack)
{
    buffer.setLive(false);
    buffer.restart();
    for (std::uint32_t ms = 0; ms < 1000; ms += 50)
        buffer.add(sound(ms));
    // Marks the place to which `goBack()` returns. The picture at 40,000 in between must not
    // decide how later pictures are placed.
    buffer.keepPlace();
    buffer.add(picture(40'000, true));
    buffer.goBack();
    buffer.add(sound(1000));
    buffer.add(picture(1000, true));
    // Sound and picture both say 1000 and have to land there, next to the sounds up to 950.
    EXPECT_EQ(buffer.arrivedMs(), 1000);
}

TEST_F(PlayBufferTest, isInItsPlaceAgainAfterASeekWhateverARecordingCountedBefore)
{
    buffer.setLive(false);
    const auto receiveBoth = [&](std::uint32_t from, std::uint32_t to) {
        for (std::uint32_t ms = from; ms < to; ms += 50) {
            buffer.add(sound(ms));
            buffer.add(picture(ms));
        }
    };
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"its encoder was started anew", [&] { receiveBoth(100'000, 101'000), receiveBoth(0, 1000); }},
        {"the first picture was wrong",
         [&] { buffer.add(sound(0)), buffer.add(picture(100'000)), receiveBoth(50, 1000); }},
        {"a picture was wrong, and there is no sound",
         [&] { receive(0, 1000), buffer.add(picture(100'000)), receive(1000, 2000); }},
    };
    for (const auto& [name, play] : cases) {
        SCOPED_TRACE(name);
        buffer.restart();
        play();
        // After a seek, the timestamps count afresh. A shift worked out from the earlier ones
        // would put this picture somewhere other than 60,000.
        buffer.restart(60'000, PlayBuffer::Cause::Seek);
        buffer.add(picture(60'000, true));
        EXPECT_EQ(buffer.arrivedMs(), 60'000);
        // Sound is checked apart from the pictures, as a shift kept for only one of them would
        // part the two.
        buffer.add(sound(60'000));
        EXPECT_EQ(buffer.arrivedMs(), 60'000);
    }
}

TEST_F(PlayBufferTest, keepsARecordingInItsPlaceWhereATimestampIsWrong)
{
    constexpr std::uint32_t firstSoundMs = 100;
    constexpr std::uint32_t lastMs = 20'000;
    // Within the first 15 s there are sounds from 100 to 15,000 and pictures from 0 to 15,000,
    // both 50 ms apart.
    constexpr std::size_t sounds = 299;
    constexpr std::size_t pictures = 301;
    buffer.setLive(false);
    // Plays 20 s in which one single timestamp is wrong, and then seeks. Neither the neighbours
    // nor what follows the seek may move.
    const auto play = [&](bool isPicture, std::uint32_t atMs, std::uint32_t wrong) {
        SCOPED_TRACE(::testing::Message() << (isPicture ? "picture " : "sound ") << atMs << " says " << wrong);
        buffer.restart();
        for (std::uint32_t ms = 0; ms <= lastMs; ms += 50) {
            buffer.add(picture(isPicture && ms == atMs ? wrong : ms));
            if (ms >= firstSoundMs)
                buffer.add(sound(!isPicture && ms == atMs ? wrong : ms));
        }
        const auto units = buffer.take(15'000);
        // The number has to be right as well, so the wrong unit must neither get lost nor be put
        // an hour ahead.
        ASSERT_EQ(units.size(), sounds + pictures);
        for (std::size_t i = 0; i < units.size(); ++i) {
            // Sounds come first in what was taken: index 298 is the sound at 15,000, and index 299
            // the picture at 0.
            const std::size_t ms = i < sounds ? firstSoundMs + 50 * i : 50 * (i - sounds);
            // Only units at the time of the wrong one may lie elsewhere. For 20,000 that is none
            // of those taken, so there the seek is the real test.
            EXPECT_TRUE(units[i].positionMs == ms || ms == atMs) << ms << " is at " << units[i].positionMs;
        }
        buffer.restart(60'000, PlayBuffer::Cause::Seek);
        buffer.add(picture(60'000, true));
        EXPECT_EQ(buffer.arrivedMs(), 60'000);
        buffer.add(sound(60'000));
        EXPECT_EQ(buffer.arrivedMs(), 60'000);
    };
    for (const std::uint32_t atMs : {firstSoundMs, 10'000U, lastMs}) {
        // For 10,000 these lie far back, one second ahead and almost an hour ahead.
        for (const std::uint32_t wrong : {0U, 11'000U, 3'600'000U}) {
            play(true, atMs, wrong);
            play(false, atMs, wrong);
        }
    }
}

/// Both look alike at first: a picture lies before the last one, and the next one behind that.
TEST_F(PlayBufferTest, tellsANewStartFromAWrongTimestampWhereFewPicturesCome)
{
    // In the first two cases the timestamp that goes back belongs to a key frame, and in the third
    // it doesn't. A new start takes the place of the last picture and shifts what follows: 60 goes
    // to 2000, so 2800 goes to 4740. A wrong one gets the last place as well, but 8000 then stays
    // at 8000.
    const struct {
        const char* name;
        std::vector<std::uint32_t> timestamps;
        std::size_t secondKeyFrame;
        std::vector<double> places;
    } cases[] = {
        {"anew after one step", {0, 2000, 60, 2800, 4300}, 2, {0, 2000, 2000, 4740, 6240}},
        {"anew, and then nothing moves for long", {0, 600, 1700, 0, 2000, 3600}, 3, {0, 600, 1700, 1700, 3700, 5300}},
        {"a wrong one", {0, 2000, 4000, 0, 8000, 10'000}, 5, {0, 2000, 4000, 4000, 8000, 10'000}},
    };
    buffer.setLive(false);
    for (const auto& [name, timestamps, secondKeyFrame, places] : cases) {
        buffer.restart();
        for (std::size_t i = 0; i < timestamps.size(); ++i)
            buffer.add(picture(timestamps[i], i == 0 || i == secondKeyFrame));
        std::vector<double> found;
        for (const auto& unit : buffer.take(20'000))
            found.push_back(unit.positionMs);
        EXPECT_EQ(found, places) << name;
    }
}

TEST_F(PlayBufferTest, onlyRecordingsWaitOutAGap)
{
    // Time passes before the next picture comes, and its timestamp has grown by the same gap.
    for (const auto& [isLive, gapMs] : {std::pair(true, 1000), {true, 10'000}, {false, 1000}, {false, 10'000}}) {
        SCOPED_TRACE(isLive);
        SCOPED_TRACE(gapMs);
        buffer.restart();
        buffer.setFillLength(300);
        buffer.setLive(isLive);
        receive(0, 400);
        ASSERT_EQ(buffer.update(), Change::Filled);
        EXPECT_EQ(buffer.take(10'000).size(), 8U);
        letPass(gapMs);
        ASSERT_EQ(buffer.update(), Change::RanDry);
        const double stoodAt = buffer.positionMs();
        receive(gapMs, gapMs + 50);
        EXPECT_EQ(buffer.update(), Change::Filled);
        // After a gap of 1000 the live stream goes on at 700, which leaves it the full 300 ms in
        // reserve. A recording goes on from where it stood, as nothing in it may be skipped.
        EXPECT_EQ(buffer.positionMs(), isLive ? gapMs - 300 : stoodAt) << "or the next unrest would be heard";
    }
}

TEST_F(PlayBufferTest, recordingsKeepTheirBreaksAlsoWhereSoundBeginsLater)
{
    // When the first two sounds arrive, both cases look alike: the timestamps leap ahead of the
    // last picture at 4950. Only the next pictures tell whether time has passed or the sound
    // merely counts differently, so sounds already held may have to be moved.
    const struct {
        const char* name;
        int firstSound, nextPicture;
        double place;
    } cases[] = {
        {"nobody was to be seen or heard for 20 s", 25'000, 25'000, 25'000},
        {"the sound counts from an hour", 3'605'000, 5000, 4950},
    };
    buffer.setLive(false);
    for (const auto& [name, firstSound, nextPicture, place] : cases) {
        SCOPED_TRACE(name);
        buffer.restart();
        receive(0, 5000);
        buffer.add(sound(firstSound));
        buffer.add(sound(firstSound + 20));
        receive(nextPicture, nextPicture + 1000);
        buffer.add(sound(firstSound + 40));
        EXPECT_EQ(buffer.endMs(), nextPicture + 950);
        const auto units = buffer.take(30'000);
        // These are 100 pictures, 3 sounds and 20 more pictures, with the sounds in front.
        ASSERT_EQ(units.size(), 123U);
        for (std::size_t i = 0; i < 3; ++i)
            EXPECT_EQ(units[i].positionMs, place + 20.0 * static_cast<double>(i));
    }
}

TEST_F(PlayBufferTest, liveStreamsLeaveOutWhatPlayingFasterCannotMakeUpFor)
{
    buffer.setFillLength(300);
    buffer.setMaxLength(800);
    receive(0, 350);
    buffer.update();
    receive(350, 2000);
    EXPECT_EQ(buffer.update(), Change::None);
    // The last picture is at 1950, and 800 ms are the most that may be held. The position leaps
    // there, but decoding has to start at the key frame before it.
    EXPECT_EQ(buffer.positionMs(), 1150);
    EXPECT_EQ(buffer.take(0).front().positionMs, 1000) << "the key frame before it";
}

TEST_F(PlayBufferTest, soundAloneCatchesUpAnywhere)
{
    buffer.setFillLength(300);
    buffer.setMaxLength(800);
    receive(0, 100);  // the last pictures before they were no longer wanted
    for (std::uint32_t ms = 100; ms <= 8000; ms += 50)
        buffer.add(sound(ms));
    buffer.update();
    // From 8000, the most that may be held leads back to 7200. The two old pictures must not tie
    // the leap to a key frame, since sound can be played from anywhere.
    EXPECT_EQ(buffer.positionMs(), 7200);
    EXPECT_EQ(buffer.take(0).front().positionMs, 7200);
}

TEST_F(PlayBufferTest, talksWaitForBurstsButNotForLongOnes)
{
    buffer.setFillLength(300);
    buffer.setMaxLength(800);
    // Bursts of a second are allowed to exceed the 800 ms, as the sound would break off between
    // them otherwise. For bursts of 4 s that would cost too much delay, and the limit holds.
    for (const auto& [burstMs, mostHeldMs] : {std::pair(1000, 1100), {4000, 800}}) {
        SCOPED_TRACE(burstMs);
        buffer.restart();
        for (int ms = 0; ms < 6 * burstMs; ms += 20) {
            // Lets a whole burst's time pass, then adds all its sound at once. The last `update()`
            // thus sees the buffer at its fullest.
            if (ms % burstMs == 0) {
                buffer.update();
                letPass(burstMs);
            }
            buffer.add(sound(static_cast<std::uint32_t>(ms)));
        }
        buffer.update();
        EXPECT_LE(buffer.lengthMs(), mostHeldMs);
        EXPECT_GE(buffer.lengthMs(), mostHeldMs - 100);
    }
}

TEST_F(PlayBufferTest, liveStreamsWithoutKeyFramesCatchUpByPlayingFaster)
{
    buffer.setFillLength(300);
    buffer.setMaxLength(800);
    // None of these is a key frame, so there is nowhere to leap to although 1000 ms are held.
    for (std::uint32_t ms = 0; ms <= 1000; ms += 50)
        buffer.add(picture(ms));
    buffer.update();
    buffer.update();
    std::uint32_t next = 1050;
    // Each round adds as much as passes, so the length shrinks only if playing is faster than
    // usual. The count ends the loop after 100 s if it never does.
    for (int i = 0; i < 2000 && buffer.lengthMs() > 300; ++i, next += 50) {
        letPass(50);
        buffer.add(picture(next));
        ASSERT_EQ(buffer.update(), Change::None);
    }
    EXPECT_LE(buffer.lengthMs(), 300);
    const double position = buffer.positionMs();
    letPass(100);
    EXPECT_EQ(buffer.positionMs(), position + 100) << "back at the usual speed";
}

/// Of a server that sends what can neither be played soon nor skipped.
TEST_F(PlayBufferTest, holdsOnlySoMuch)
{
    const QByteArray data(100'000, 'x');
    const VideoTag picture{.data = data};
    const VideoTag header{.codec = VideoTag::Codec::H264, .content = VideoTag::Content::Header, .data = data};
    const VideoTag tiny{};
    // Kept whole, 2000 bodies of 100,000 bytes would take twice the memory allowed below. Headers
    // are tested apart from pictures, and the million tiny ones show what is spent on each unit
    // besides its data.
    for (const auto& [tag, count] : {std::pair(picture, 2000), {header, 2000}, {tiny, 1'000'000}}) {
        SCOPED_TRACE(count);
        const testing::Usage before;
        PlayBuffer flooded;
        flooded.setMaxLength(800);
        for (int i = 0; i < count; ++i)
            flooded.add({RtmpMessage::Type::Video, 0, static_cast<std::uint32_t>(i) * 1000, tag.toBody()});
        flooded.update();
        // Measured while `flooded` still exists, so what it holds is included.
        before.expectNoGrowth(100'000'000);
    }
}

TEST_F(PlayBufferTest, goesOnWithPublishersThatComeBack)
{
    buffer.setFillLength(100);
    receive(9000, 9200);
    buffer.update();
    buffer.setComplete(true);
    letPass(60'000);
    for (const std::uint32_t ms : {0, 50, 100, 150}) {
        buffer.add(picture(ms, ms == 0));
        buffer.add(sound(ms));
    }
    // The new timestamp 0 is placed at the last picture, 9150, plus the 60,000 that have passed.
    EXPECT_NEAR(buffer.positionMs(), 69'150, 1) << "not behind: the time of the break has passed";
    EXPECT_EQ(buffer.update(), Change::Filled);
    EXPECT_EQ(buffer.lengthMs(), 150);
    // Four pictures from before the break, and the first sound and picture after it.
    EXPECT_EQ(buffer.take(0).size(), 6U) << "the first sound and picture belong together, whatever was before";
}

TEST_F(PlayBufferTest, goesOnWhenTimestampsBeginAgain)
{
    buffer.setFillLength(100);
    // This is 80 ms before the 32-bit count starts again, and the next one is 32 ms after it.
    // Together that makes 112, or 0x70.
    buffer.add(picture(0xFFFFFFB0));
    buffer.add(picture(0x20));
    EXPECT_EQ(buffer.lengthMs(), 0x70);
}

TEST_F(PlayBufferTest, recordingsBeginAtTheirBeginningAlsoWhereTheirSoundCountsFromBeforeIt)
{
    // Wraps around to 40 ms before 0. The sound that early must not move the beginning of the
    // recording.
    constexpr std::uint32_t shortlyBefore = 0xFFFFFFD8;
    buffer.setLive(false);
    buffer.add(sound(shortlyBefore));
    receive(0, 1000);
    EXPECT_EQ(buffer.beginMs(), 0);
    EXPECT_EQ(buffer.endMs(), 950);
}

TEST_F(PlayBufferTest, leavesOutWhatTheServerRepeatsAfterAPause)
{
    buffer.setFillLength(100);
    receive(0, 1000);
    EXPECT_EQ(buffer.take(10'000).size(), 20U);
    buffer.skipRepeated();
    // Ten of these twelve pictures, up to 950, were there before the pause. Those at 1000 and 1050
    // are new.
    receive(500, 1100);
    EXPECT_EQ(buffer.take(10'000).size(), 2U);
}

TEST_F(PlayBufferTest, changesOverWithoutABreak)
{
    buffer.setFillLength(100);
    receive(0, 1000);
    buffer.add(sound(950));
    buffer.replaceFromNext();
    // The new pictures begin with the key frame at 500 and take the place of the old ones from
    // there on. Those up to 450 stay, and so does the sound.
    receive(500, 1500);
    EXPECT_EQ(buffer.lengthMs(), 1450) << "the pictures aren't late";
    const auto units = buffer.take(10'000);
    // One sound and 30 pictures. Had the old ones from 500 to 950 stayed as well, there would be
    // 41.
    ASSERT_EQ(units.size(), 31U);
    for (std::size_t i = 0; i < 30; ++i)
        EXPECT_EQ(units[i + 1].positionMs, 50.0 * static_cast<double>(i));
}

}  // namespace
}  // namespace aulivo
