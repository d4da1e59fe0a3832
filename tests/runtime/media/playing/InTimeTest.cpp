/*
 * Sends a made-up presenter's sound and pictures over lines that stall, jitter or lose messages,
 * and measures what a listener gets. A test makes a `Listener`, queues the whole talk with
 * `present()`, moves time on with `attend()` and then reads shares, delays and silence from it.
 * `forgive()` between two calls of `attend()` separates the start, where trouble is allowed, from
 * the stretch that has to be right. The tests of slow machines leave the listener out and give
 * units straight to a `StreamDecoder`, with real threads and processor time.
 */
#include <gtest/gtest.h>
#include <sched.h>
#include <time.h>

#include <algorithm>
#include <cmath>
#include <thread>

#include "Listener.h"
#include "runtime/media/ClockMedia.h"
#include "runtime/media/codecs/StreamDecoder.h"
#include "runtime/media/codecs/VideoEncoder.h"
#include "runtime/media/pictures/PictureConverter.h"
#include "runtime/media/pictures/PictureFeed.h"
#include "runtime/media/sound/SoundTrack.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::goodLine;
using testing::Habits;
using testing::Listener;
namespace clockMedia = testing::clockMedia;

// Adds a delay from 0 to just under 20 ms: what is sent at 100 arrives at 117, as 37 leaves 17.
// Messages sent 20 ms apart arrive 7.4 or 27.4 ms apart, so they never overtake each other.
double unquietLine(double sentMs)
{
    return sentMs + std::fmod(sentMs * 0.37, 20);
}

/// Six good and four bad seconds in turn.
double falteringLine(double sentMs)
{
    const double inTurn = std::fmod(sentMs, 10'000);
    // What is sent at 7000 arrives at 10,000, together with all else that was sent from 6000 on.
    // The longest delay is therefore 4000 ms.
    return inTurn < 6000 ? sentMs : sentMs - inTurn + 10'000;
}

TEST(PlayedMedia, areInTimeWhateverEncodersSend)
{
    const struct {
        const char* name;
        Habits habits;
        // The limit grows with the habit, since sound and pictures can only be matched once the
        // later of them is there. It serves as the end of the measured stretch below, too.
        int mostDelayMs = 400;
    } cases[] = {
        {"as it should be", {}},
        {"pictures 100 ms after their sound", {.pictureLate = 100}},
        {"pictures 300 ms after their sound", {.pictureLate = 300}, 700},
        {"pictures a second after their sound", {.pictureLate = 1000}, 1400},
        {"sound 300 ms after its pictures", {.soundLate = 300}, 800},
        {"long messages of sound", {.piece = 370}, 800},
        {"sound sent every 250 ms", {.burst = 250}, 700},
        {"sound sent every 500 ms", {.burst = 500}, 1000},
        {"sound that counts from 7 s", {.soundCountsFrom = 7000}},
        {"sound that counts from an hour", {.soundCountsFrom = 3'600'000}},
        {"sound that counts from -7 s", {.soundCountsFrom = -7000}},
        {"sound that begins anew after 3 s", {.soundJumps = -3000}},
        {"sound whose time jumps 5 s ahead", {.soundJumps = 5000}},
        {"a key frame every 10 s", {.keyFrameInterval = 250}},
        {"late pictures, and sound sent seldom", {.pictureLate = 200, .burst = 250}, 700},
    };
    for (const auto& [name, habits, mostDelayMs] : cases) {
        SCOPED_TRACE(name);
        Listener listener;
        listener.present(12'000, habits);
        listener.attend(4000);
        // The jumps of the sound's time come at 3 s, within the 4 s wiped out here. What they
        // disturb may be heard, but has to be over by now.
        listener.forgive();
        listener.attend(7000);
        // Listening ends at 11,000, so a moment up to 10,000 less the allowed delay was due a
        // second before that. With 1400 allowed, the stretch ends at 8600.
        EXPECT_GT(listener.heardShare(4000, 10'000 - mostDelayMs), 0.98);
        EXPECT_GT(listener.seenShare(4000, 10'000 - mostDelayMs), 0.98);
        EXPECT_EQ(listener.silenceMs, 0);
        EXPECT_LE(listener.mostOffMs, 100) << "lips and sound";
        EXPECT_LE(listener.delayMs, mostDelayMs);
    }
}

// Both hear the same line and differ only in patience. Listening ends at 39,000, within a bad
// stretch whose messages arrive at 40,000, so `delayMs` is that of the last block in which there
// was sound.
TEST(PlayedMedia, reachWhoOnlyWatchesLateRatherThanNever)
{
    constexpr double patienceSeconds = 6.5;
    Listener watching(0.3, patienceSeconds);
    Listener talking;
    for (Listener* listener : {&watching, &talking}) {
        listener->present(39'000, {}, falteringLine);
        listener->attend(39'000);
    }
    // What was said up to 34,000 leaves 5 s for the delay before listening ends.
    EXPECT_GT(watching.heardShare(0, 34'000), 0.9);
    EXPECT_LT(watching.delayMs, 6000);
    EXPECT_LE(std::abs(watching.lipsOffMs), 100);
    EXPECT_LT(talking.delayMs, 1500) << "who talks with others must not answer late";
}

/// Twice it can't be known that the line will stall.
TEST(PlayedMedia, breakOffNoMoreOnALineThatIsKnownToFalter)
{
    constexpr double everyMs = 5000;
    for (const auto& [patienceSeconds, stallMs] : {std::pair(0.0, 700), {6.5, 1000}}) {
        SCOPED_TRACE(stallMs);
        Listener listener(0.3, patienceSeconds);
        // The first 5 s are good. After that, the beginning of each five seconds is held up: with
        // 700, what is sent at 5200 arrives at 5700, along with the rest of that stall.
        listener.present(39'000, {}, [stallMs = stallMs](double sentMs) {
            const double sinceMs = std::fmod(sentMs, everyMs);
            return sentMs < everyMs || sinceMs > stallMs ? sentMs : sentMs - sinceMs + stallMs;
        });
        // These 12 s contain the stalls at 5000 and 10,000. Silence is demanded here, as otherwise
        // the stalls would be too short to prove anything by the calm that follows.
        listener.attend(2 * everyMs + 2000);
        EXPECT_GT(listener.silenceMs, 0);
        listener.forgive();
        // Five more stalls, from 15,000 to 35,000, must pass unheard.
        listener.attend(26'000);
        EXPECT_EQ(listener.silenceMs, 0);
        EXPECT_LE(listener.mostOffMs, 100);
        EXPECT_LE(listener.delayMs, stallMs + 150);
    }
}

/// Servers queue sound and pictures apart, and may leave pictures out up to the next key frame.
TEST(PlayedMedia, areHeardAfterAStallWhicheverComesFirst)
{
    const struct {
        const char* name;
        double soundAfterMs = 0;  ///< the stall has ended
        double picturesAfterMs = 0;
        double picturesLostMs = 0;  ///< of the stall
    } cases[] = {
        {"the sound a moment later", 100},
        {"the sound two seconds later", 2000},
        {"the pictures two seconds later", 0, 2000},
        {"only newer pictures", 0, 0, 3000},
        {"only newer pictures, the sound a second later", 1000, 0, 3000},
    };
    constexpr int beginMs = 2000;
    constexpr int endMs = 6000;
    for (const auto& [name, soundAfterMs, picturesAfterMs, picturesLostMs] : cases) {
        SCOPED_TRACE(name);
        // Makes a line for one kind of media. What is sent in the first `lostMs` of the stall
        // never arrives, and the rest comes at its end plus `afterMs`, or when it is sent if that
        // is later. With 3000 lost, pictures from 2000 to 5000 are gone, and those from 5000 on
        // arrive at 6000.
        const auto stalling = [](double lostMs, double afterMs) {
            return [=](double sentMs) {
                // `INFINITY` is a float, and a lambda without a stated return type needs the same
                // type in each of its returns.
                if (sentMs >= beginMs && sentMs < beginMs + lostMs)
                    return static_cast<double>(INFINITY);
                return sentMs < beginMs ? sentMs : std::max(sentMs, endMs + afterMs);
            };
        };
        Listener listener(0.3, 6.5);
        listener.present(18'000, {}, stalling(0, soundAfterMs), stalling(picturesLostMs, picturesAfterMs));
        listener.attend(17'000);
        // Covers the stall and the 4 s after it, as whatever was held up has to be played in the
        // end and not skipped.
        EXPECT_LE(listener.longestLossMs(10'000), 100);
        EXPECT_LE(std::abs(listener.lipsOffMs), 100);
    }
}

TEST(PlayedMedia, catchUpWithoutAWord)
{
    Listener listener(0.3, 6.5);
    // All that is sent between 2000 and 3500 arrives at 3500, so the listener falls up to 1500 ms
    // behind.
    listener.present(39'000, {}, [](double sentMs) { return sentMs < 2000 || sentMs > 3500 ? sentMs : 3500; });
    listener.attend(5000);
    // Shows that the stall did make the listener late. Without this, the catching up below could
    // pass with nothing to catch up.
    EXPECT_GT(listener.delayMs, 1200);
    listener.forgive();
    listener.attend(33'000);
    EXPECT_LT(listener.delayMs, 450);
    EXPECT_EQ(listener.silenceMs, 0);
    EXPECT_LE(listener.mostOffMs, 100);
}

TEST(PlayedMedia, areThereSoonAfterASeekHoweverFarBackTheKeyFrameIs)
{
    constexpr double soughtSeconds = 23;
    Listener listener;
    // Takes the place of the live stream that the constructor began. The status messages are given
    // by hand, in the order in which a server answers: the start, then the seek.
    listener.stream->play(u"film"_s, PlayRange::recorded());
    listener.channel->status("NetStream.Play.Start");
    listener.stream->seek(soughtSeconds);
    listener.channel->status("NetStream.Seek.Notify");
    // The whole recording is there within the first blocks. Dividing rather than returning 0 keeps
    // the order of sending, because messages with equal times would stay as they were queued, with
    // all pictures before any sound.
    const auto atOnce = [](double sentMs) { return sentMs / 1e6; };
    // At 250 pictures for 10 s, 600 make 24 s. The only key frame before the place sought is thus
    // the very first one, and 23 s of pictures have to be decoded to get there.
    listener.present(30'000, {.keyFrameInterval = 600}, atOnce);
    listener.attend(500);
    // Half a second after the seek, half a second has been played, so hardly any time may go into
    // decoding the way there.
    EXPECT_NEAR(listener.stream->time(), soughtSeconds + 0.5, 0.05);
    listener.forgive();
    listener.attend(5000);
    EXPECT_GT(listener.heardShare(23'000, 28'000), 0.98);
    EXPECT_GT(listener.seenShare(23'500, 28'000), 0.98);
    EXPECT_EQ(listener.seenShare(0, 22'900), 0) << "the way there isn't shown";
    EXPECT_LE(listener.mostOffMs, 100);
}

/// Servers send a newcomer sound at once, and pictures from the next key frame on.
TEST(PlayedMedia, showANewcomerTheFirstPictureAsSoonAsItHasCome)
{
    constexpr int keyFrameMs = 3000;
    for (const double bufferSeconds : {0.3, 2.0}) {
        SCOPED_TRACE(bufferSeconds);
        Listener listener(bufferSeconds);
        listener.present(9000, {}, goodLine, [](double sentMs) { return sentMs < keyFrameMs ? INFINITY : sentMs; });
        // Stops just before the block at 3000, so the key frame arrives with the first block of
        // the next call.
        listener.attend(keyFrameMs);
        ASSERT_FALSE(listener.stream->pictures()->picture());
        // Three blocks are enough, even where 2 s of buffer are asked for.
        listener.attend(60);
        EXPECT_TRUE(listener.stream->pictures()->picture());
        listener.attend(3000);
        EXPECT_LE(std::abs(listener.lipsOffMs), 100) << "the next ones wait for their time";
        // With 2 s of buffer, the moment 3900 is due at about 5900, shortly before the 6060 ms of
        // listening are over.
        EXPECT_GT(listener.seenShare(keyFrameMs, keyFrameMs + 900), 0.98);
    }
}

/// Some encoders send nothing while nobody speaks.
TEST(PlayedMedia, areInTimeAfterASilence)
{
    constexpr int sentenceMs = 2000;
    constexpr int silenceMs = 1500;
    for (const double patienceSeconds : {0.0, 6.5}) {
        SCOPED_TRACE(patienceSeconds);
        Listener listener(0.3, patienceSeconds);
        // Sentences of 2 s begin every 3.5 s. What would be sent at 2500 never comes, while 3500
        // starts the next sentence.
        const auto spoken = [](double sentMs) {
            return std::fmod(sentMs, sentenceMs + silenceMs) < sentenceMs ? sentMs : INFINITY;
        };
        listener.present(20'000, {}, spoken, [](double) { return INFINITY; });
        for (int sentence = 0; sentence < 5; ++sentence) {
            // Looks in the middle of a sentence, because `delayMs` isn't renewed while there is
            // silence and would tell of the sentence before.
            listener.attend(sentenceMs / 2);
            EXPECT_LE(listener.delayMs, 350) << sentence;
            listener.attend(sentenceMs / 2 + silenceMs);
        }
        EXPECT_GT(listener.heardShare(0, sentenceMs), 0.98);
    }
}

// A sentence of 1.2 s can never fill a reserve of 3 s by itself, and nothing follows it for almost
// 9 s. It must be played all the same, at the usual delay.
TEST(PlayedMedia, areHeardWithAReserveAlsoWhereASentenceIsShorter)
{
    constexpr int reserveMs = 3000;
    constexpr int sentenceMs = 1200;
    constexpr int everyMs = 10'000;
    Listener listener(reserveMs / 1000.0, 6.5);
    const auto spoken = [](double sentMs) { return std::fmod(sentMs, everyMs) < sentenceMs ? sentMs : INFINITY; };
    listener.present(39'000, {}, spoken, [](double) { return INFINITY; });
    for (int beganMs = 0; beganMs < 3 * everyMs; beganMs += everyMs) {
        listener.attend(everyMs);
        EXPECT_GT(listener.heardShare(beganMs, beganMs + sentenceMs), 0.95) << beganMs;
        EXPECT_LE(listener.delayMs, reserveMs + 100);
    }
}

TEST(PlayedMedia, areHeardWithAReserveUpToTheEndOfASentence)
{
    constexpr int reserveMs = 5000;
    constexpr int sentenceMs = 3000;
    for (const int pauseMs : {3000, 9000}) {  // until the next one is held already, and for longer
        SCOPED_TRACE(pauseMs);
        const int everyMs = sentenceMs + pauseMs;
        Listener listener(reserveMs / 1000.0, 6.5);
        // A piece of sound is sent when it ends, so the last one of a sentence leaves at exactly
        // 3000. With `<` it would be missing from the end that is checked below.
        const auto spoken = [&](double sentMs) { return std::fmod(sentMs, everyMs) <= sentenceMs ? sentMs : INFINITY; };
        listener.present(3 * everyMs + reserveMs, {}, spoken, [](double) { return INFINITY; });
        // Stops half a second before the end of the third sentence is due, so that `delayMs` is
        // taken from speech that is still playing.
        listener.attend(2 * everyMs + sentenceMs + reserveMs - 500);
        EXPECT_NEAR(listener.delayMs, reserveMs, 100) << "no pause uses the reserve up";
        // Checks the last half second of the first two sentences, as the third one's end hasn't
        // been heard yet.
        for (int endMs = sentenceMs; endMs < 2 * everyMs; endMs += everyMs)
            EXPECT_GT(listener.heardShare(endMs - 500, endMs), 0.95) << endMs;
    }
}

/// Its time is part of the reserve, and doesn't come on top of it.
TEST(PlayedMedia, areHeardWithAReserveWhereALineStallsAsASentenceBegins)
{
    constexpr double pausesAtMs = 8000;
    constexpr double goesOnAtMs = 28'000;
    for (const int stallMs : {3000, 6000}) {
        SCOPED_TRACE(stallMs);
        Listener listener(5, 9.75);
        const auto spoken = [&](double sentMs) {
            const bool isPause = sentMs > pausesAtMs && sentMs < goesOnAtMs;
            // With a stall of 3000, all that is said from 28,000 to 31,000 arrives at 31,000.
            return isPause ? INFINITY : sentMs < goesOnAtMs ? sentMs : std::max(sentMs, goesOnAtMs + stallMs);
        };
        listener.present(39'000, {}, spoken, [](double) { return INFINITY; });
        listener.attend(38'000);
        EXPECT_GT(listener.heardShare(goesOnAtMs, 31'000), 0.9);
        // A stall of 3 s fits into the reserve of 5 s, so 5400 is the limit and not 8400. One of 6
        // s exceeds it, and the limit is 6400.
        EXPECT_LE(listener.delayMs, std::max(5000, stallMs) + 400);
    }
}

/// While pictures are awaited that always come late, some sound has gone to its track already.
TEST(PlayedMedia, areHeardFromTheFirstWord)
{
    // Longer pieces mean that more sound is held in one unit when the late pictures come, which
    // then can't be cut at any point.
    for (const int piece : {20, 200, 370}) {
        SCOPED_TRACE(piece);
        Listener listener(0.3, 6.5);
        listener.present(4000, {.pictureLate = 1000, .piece = piece});
        listener.attend(3000);
        EXPECT_GT(listener.heardShare(0, 1000), 0.98);
    }
}

TEST(PlayedMedia, showADesktopOnWhichNothingMoves)
{
    Listener listener;
    // Goes to the channel directly, as neither sound nor a further picture follows by which the
    // buffer could fill.
    for (const auto& picture : clockMedia::pictures(clockMedia::pictureStepMs, 1))
        listener.channel->onMedia(picture);
    listener.attend(100);
    EXPECT_TRUE(listener.stream->pictures()->picture()) << "the next one may take 10 s";
}

/// Where it seldom moves, few pictures tell how the line is.
TEST(PlayedMedia, showADesktopInTimeAgainAfterADipOfTheLine)
{
    constexpr int stepMs = 2000;
    constexpr int dipFromMs = 10'000;
    constexpr int dipToMs = 20'000;
    const auto line = [](double sentMs) {
        const bool isHeldUp = sentMs >= dipFromMs && sentMs < dipToMs;  // ever longer
        // The delay grows with each picture: one sent at 14,000 arrives at 18,000, and one sent at
        // 18,000 arrives at 26,000.
        const double arrivesMs = isHeldUp ? dipFromMs + 2 * (sentMs - dipFromMs) : sentMs;
        // A picture comes every 2 s, except from 20,000 to 26,000. The next one after the dip is
        // sent at 28,000, when the last of those held up has arrived, so none overtakes another.
        const bool moves = std::fmod(sentMs, stepMs) == 0 && (sentMs < dipToMs || sentMs > dipToMs + 6000);
        return moves ? arrivesMs : INFINITY;
    };
    Listener listener(0.3, 6.5);
    // Each picture is a key frame and can be shown without those before it.
    listener.present(39'000, {.keyFrameInterval = 1}, [](double) { return INFINITY; }, line);
    listener.attend(39'000);
    EXPECT_NEAR(listener.stream->time(), 38, 1);
}

TEST(PlayedMedia, areNotTakenForASlowMachineAfterARest)
{
    constexpr double restMs = 4000;
    StreamDecoder decoder(std::make_shared<SoundTrack>(), [] {});
    std::vector<PlayBuffer::Unit> first;
    std::vector<PlayBuffer::Unit> later;
    for (const auto& picture : clockMedia::pictures(900, 1000)) {
        const bool isFirst = first.empty();
        // Moves all but the first picture 4 s on, as if nothing had been sent in between. The
        // decoder was idle for that stretch, and the leap in position must not count as work it is
        // behind with.
        const double positionMs = isFirst ? 0 : picture.timestamp + restMs;
        (isFirst ? first : later).push_back({.isVideo = true, .positionMs = positionMs, .body = picture.body});
    }
    decoder.decode(std::move(first));
    ASSERT_TRUE(testing::waitFor([&] { return decoder.isIdle(); }));
    // The last picture is handed over separately, right after the others, to ask about it while
    // the decoder may still be busy with them.
    std::vector last{std::move(later.back())};
    later.pop_back();
    decoder.decode(std::move(later));
    EXPECT_EQ(decoder.decode(std::move(last), true), 0) << "it has only just got the others";
}

QByteArray greyPicture(QSize size)
{
    auto frame = PictureConverter::makeFrame(size, AV_PIX_FMT_YUV420P);
    for (const int plane : {0, 1, 2})
        std::fill_n(frame->data[plane], frame->linesize[plane] * size.height() / (plane == 0 ? 1 : 2), 128);
    return VideoEncoder().encode(VideoPicture(std::move(frame)), {}, 0).front().body;
}

/// No machine decodes ten thousand a second.
TEST(PlayedMedia, leaveOutPicturesWhereTheMachineIsTooSlow)
{
    const auto body = greyPicture({1280, 720});
    // The same encoded body serves for all units, so the decoder can tell key frames from others
    // only by the flag.
    const auto picture = [&](double positionMs, bool isKeyFrame = true) {
        return PlayBuffer::Unit{.isVideo = true, .isKeyFrame = isKeyFrame, .positionMs = positionMs, .body = body};
    };
    StreamDecoder decoder(std::make_shared<SoundTrack>(), [] {});
    std::vector<PlayBuffer::Unit> all;
    for (int i = 0; i < 30; ++i)
        all.push_back(picture(i * 0.1));
    all.push_back(picture(1500));
    decoder.decode(std::move(all));
    // Goes on once the first picture is out, or all are done, so that the decoder has had the
    // chance to measure its own speed.
    while (!decoder.isIdle() && decoder.takePictures(true).pictures.empty())
        std::this_thread::yield();
    // Of the two units only the picture is left out, and the result counts it.
    EXPECT_EQ(decoder.decode({picture(1540), PlayBuffer::Unit{.positionMs = 1540}}, true), 1) << "never sound";
    ASSERT_TRUE(testing::waitFor([&] { return decoder.isIdle(); }));
    // The decoder is idle by now, yet this picture builds on the one at 1540 that was left out.
    // Only a key frame, as at 1620, lets pictures be taken again.
    EXPECT_EQ(decoder.decode({picture(1580, false)}, true), 1) << "it lacks the one before";
    EXPECT_EQ(decoder.decode({picture(1620), picture(1660, false)}, true), 0);
}

/// A machine with one processor, for the threads that begin meanwhile, too.
class SingleProcessor {
public:
    SingleProcessor()
    {
        ::sched_getaffinity(0, sizeof _all, &_all);
        cpu_set_t present;
        CPU_ZERO(&present);
        // Picks the processor it runs on, which is certain to be one it may use.
        CPU_SET(::sched_getcpu(), &present);
        ::sched_setaffinity(0, sizeof present, &present);
    }
    // Gives the old choice back to this thread alone. Threads begun meanwhile have inherited the
    // single processor and keep it.
    ~SingleProcessor() { ::sched_setaffinity(0, sizeof _all, &_all); }
    SingleProcessor(const SingleProcessor&) = delete;
    SingleProcessor& operator=(const SingleProcessor&) = delete;

private:
    cpu_set_t _all;
};

double processorMs(clockid_t ofWhom)
{
    timespec time{};
    ::clock_gettime(ofWhom, &time);
    // One second and 500,000,000 ns make 1500 ms.
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

/// Counted in work, so that it doesn't matter what else this machine does.
TEST(PlayedMedia, leaveSoundAndTapsTheirTimeWhereTheMachineIsTooSlowForPictures)
{
    constexpr double tapMs = 50;  // so much work is a tap, on such a machine
    const auto picture = greyPicture({4096, 2304});
    // Has to come before the decoder, whose threads inherit the restriction from the thread that
    // starts them.
    const SingleProcessor processor;
    const auto track = std::make_shared<SoundTrack>();
    StreamDecoder decoder(track, [] {});
    decoder.decode(std::vector(100, PlayBuffer::Unit{.isVideo = true, .isKeyFrame = true, .body = picture}));
    // Waits for the first picture, so that the decoder is in the midst of its work when the sound
    // comes.
    while (decoder.takePictures(true).pictures.empty())
        std::this_thread::yield();

    const double allBefore = processorMs(CLOCK_PROCESS_CPUTIME_ID);
    const double ownBefore = processorMs(CLOCK_THREAD_CPUTIME_ID);
    decoder.decode({PlayBuffer::Unit{.body = clockMedia::soundFrom(0, 200).body}});
    // Burns 50 ms of this thread's own processor time. On a single processor, it competes for that
    // with the decoder.
    while (processorMs(CLOCK_THREAD_CPUTIME_ID) < ownBefore + tapMs) {
    }
    std::vector<float> heard(SoundTrack::sampleRate * SoundTrack::channels);
    track->mixInto(heard);
    EXPECT_GT(std::ranges::max(heard), 0) << "the sound has waited for pictures";
    // The clock of the process includes this thread's 50 ms, so all the others together may have
    // used less than 30 ms meanwhile.
    EXPECT_LT(processorMs(CLOCK_PROCESS_CPUTIME_ID) - allBefore, 1.6 * tapMs) << "and so has the tap";
    // Had the pictures run out, sound and tap would have had no rival, and the checks above would
    // mean nothing.
    EXPECT_FALSE(decoder.isIdle()) << "there were enough of them";
}

TEST(PlayedMedia, haveNoGapsForWhoTalksAlong)
{
    // No buffer is asked for, but the line still delays messages by up to 20 ms. The stream has to
    // find the little it needs in the first 600 ms.
    Listener listener(0);
    listener.present(9000, {}, unquietLine);
    listener.attend(600);
    listener.forgive();
    listener.attend(6000);
    EXPECT_EQ(listener.silenceMs, 0);
    EXPECT_LE(listener.delayMs, 250);
}

}  // namespace
}  // namespace aulivo
