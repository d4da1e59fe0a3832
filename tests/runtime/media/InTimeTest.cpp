/*
 * Plays simulated broadcasts into a `PlayStream` and measures what comes across, and when.
 * `present` works out when each message would arrive and queues it; `attend` then moves the time
 * on in small blocks, delivers what is due, and fetches sound and picture as a device would. Since
 * the media carry their own time, delay and lip sync are read from the content and not from the
 * timestamps, which some cases falsify on purpose. Tests call `present` first, usually let a while
 * pass, call `forgive` to forget the start, and then judge.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <map>
#include <set>

#include "ClockMedia.h"
#include "ScriptedChannel.h"
#include "runtime/media/PictureFeed.h"
#include "runtime/media/PlayStream.h"
#include "runtime/media/SoundTrack.h"
#include "runtime/media/StreamDecoder.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;
using testing::ScriptedChannel;
namespace clockMedia = testing::clockMedia;

/// What encoders do, in ms.
struct Habits {
    int pictureLate = 0;  ///< it is sent so long after its sound
    int soundLate = 0;
    int piece = 20;             ///< of sound, in one message
    int burst = 0;              ///< sound is sent so seldom
    int soundCountsFrom = 0;    ///< its timestamps; those of the pictures begin at 0
    int soundJumps = 0;         ///< after 3 s: its timestamps go on so much later
    int keyFrameInterval = 25;  ///< in pictures
};

/// When something arrives that is sent at a time.
using Network = std::function<double(double)>;

double goodLine(double sentMs)
{
    return sentMs;
}

double unquietLine(double sentMs)
{
    // Delays by less than 20 ms, differently from message to message but the same in each run:
    // what is sent at 100 arrives at 117.
    return sentMs + std::fmod(sentMs * 0.37, 20);
}

/// Six good and four bad seconds in turn.
double falteringLine(double sentMs)
{
    const double inTurn = std::fmod(sentMs, 10'000);
    // What is sent in the bad seconds arrives all together when they end: 7500 at 10000, 17500 at
    // 20000.
    return inTurn < 6000 ? sentMs : sentMs - inTurn + 10'000;
}

/// Somebody who watches and listens, and notes each moment of the presenter that comes across.
class Listener {
public:
    explicit Listener(double bufferSeconds = 0.3, double patienceSeconds = 0)
    {
        // The buffer is set before playing starts. Without patience, the default here, the
        // listener stands for somebody who talks along.
        stream->setBufferTime(bufferSeconds);
        stream->setMaxBufferTime(bufferSeconds + 0.5);
        stream->setPatience(patienceSeconds);
        stream->play(u"talk"_s, PlayRange::live());
        channel->status("NetStream.Play.Start");
    }

    void present(int untilMs, const Habits& habits, const Network& arrival = goodLine)
    {
        present(untilMs, habits, arrival, arrival);
    }

    void present(int untilMs, const Habits& habits, const Network& arrivalOfSound, const Network& arrivalOfPictures)
    {
        const auto send = [&](RtmpMessage message, double atMs) {
            const auto& arrival = message.type == RtmpMessage::Type::Video ? arrivalOfPictures : arrivalOfSound;
            // Equal times keep their order of insertion, so a picture comes before sound that
            // arrives at the same moment. An arrival at infinity is never due, which is how
            // messages get lost.
            _underway.emplace(arrival(atMs), std::move(message));
        };
        for (auto& picture : clockMedia::pictures(untilMs, habits.keyFrameInterval)) {
            // Read before the message is moved away.
            const double takenMs = picture.timestamp;
            send(std::move(picture), takenMs + habits.pictureLate);
        }
        for (int ms = 0; ms < untilMs; ms += habits.piece) {
            auto sound = clockMedia::soundFrom(ms, habits.piece);
            // The casts let a negative start wrap around: counting from -7000, the timestamps
            // begin 7000 below 2^32 and pass zero after seven seconds. The sound itself still
            // tells the true time.
            sound.timestamp += static_cast<std::uint32_t>(habits.soundCountsFrom + (ms < 3000 ? 0 : habits.soundJumps));
            const int end = ms + habits.piece;
            // Sound can be sent only once its piece is over, and then waits for the next full
            // burst: with pieces of 20 and bursts of 250, the one that ends at 260 leaves at 500.
            const int burst = habits.burst > 0 ? (end + habits.burst - 1) / habits.burst * habits.burst : end;
            send(std::move(sound), burst + habits.soundLate);
        }
    }

    /// As a device does it that fetches a block of sound every few milliseconds.
    void attend(int forMs)
    {
        constexpr int blockMs = 20;
        std::vector<float> block(static_cast<std::size_t>(SoundTrack::sampleRate) * blockMs / 1000 *
                                 SoundTrack::channels);
        for (const int endMs = _nowMs + forMs; _nowMs < endMs; _nowMs += blockMs) {
            for (; !_underway.empty() && _underway.begin()->first <= _nowMs; _underway.erase(_underway.begin()))
                channel->onMedia(_underway.begin()->second);
            letPass(blockMs);
            // The stream mixes into what is there, so the block has to start silent.
            std::ranges::fill(block, 0.0F);
            stream->sound()->mixInto(block);
            // Listening comes first, as `look` compares the picture with the sound of the same
            // block.
            listen(block);
            if (const auto picture = stream->pictures()->picture())
                look(clockMedia::momentOf(*picture));
        }
    }

    /// Of what was said from one moment to another.
    [[nodiscard]] double heardShare(int fromMs, int toMs) const
    {
        // A moment counts as heard when at least half of its samples came through, so that a scrap
        // of it is not enough.
        constexpr int enough = SoundTrack::sampleRate * clockMedia::soundStepMs / 1000 / 2;
        int heard = 0;
        for (int ms = fromMs; ms < toMs; ms += clockMedia::soundStepMs)
            heard += _heard.contains(ms) && _heard.at(ms) >= enough;
        return heard / (static_cast<double>(toMs - fromMs) / clockMedia::soundStepMs);
    }

    /// The longest stretch that was never heard. Who catches up leaves out less than that now and then.
    [[nodiscard]] int longestLossMs(int toMs) const
    {
        int longest = 0;
        for (int ms = 0, lost = 0; ms < toMs; ms += clockMedia::soundStepMs) {
            // Stricter than a share and milder than `heardShare`: a single sample of a moment ends
            // the stretch.
            lost = _heard.contains(ms) ? 0 : lost + clockMedia::soundStepMs;
            longest = std::max(longest, lost);
        }
        return longest;
    }

    [[nodiscard]] double seenShare(int fromMs, int toMs) const
    {
        // Counts different pictures, however long each was shown; `toMs` itself is left out.
        const auto seen = std::distance(_seen.lower_bound(fromMs), _seen.lower_bound(toMs));
        return static_cast<double>(seen) / (static_cast<double>(toMs - fromMs) / clockMedia::pictureStepMs);
    }

    std::shared_ptr<ScriptedChannel> channel = make<ScriptedChannel>();
    std::shared_ptr<PlayStream> stream = make<PlayStream>(channel);
    int delayMs = 0;    ///< from the presenter's mouth to the listener's ear, now
    int lipsOffMs = 0;  ///< the picture is so much earlier than the sound, now
    int silenceMs = 0;  ///< since the last call of `forgive`
    int mostOffMs = 0;  ///< likewise

    // Leaves what was heard and seen, so the shares still cover the whole time.
    void forgive() { silenceMs = mostOffMs = 0; }

private:
    void listen(const std::vector<float>& block)
    {
        std::optional<int> last;
        // One channel is enough, as both carry the same level.
        for (std::size_t i = 0; i < block.size(); i += SoundTrack::channels) {
            const auto moment = clockMedia::momentOf(block[i]);
            if (moment)
                ++_heard[*moment];
            last = moment ? moment : last;
        }
        // A block counts as silent if it tells no moment at all. `delayMs` then keeps its last
        // value, which matters where a test ends in a stall.
        if (!last)
            silenceMs += 20;
        else
            delayMs = _nowMs - *last;
        _lastHeardMs = last;
    }

    void look(int momentMs)
    {
        _seen.insert(momentMs);
        // Without sound in this block there is nothing to compare with.
        if (!_lastHeardMs)
            return;
        // A picture stays for 40 ms while the sound goes on, so even perfect sync differs by some
        // tens of milliseconds. The tests allow 100.
        lipsOffMs = momentMs - *_lastHeardMs;
        mostOffMs = std::max(mostOffMs, std::abs(lipsOffMs));
    }

    std::multimap<double, RtmpMessage> _underway;
    std::map<int, int> _heard;  // samples of each moment
    std::set<int> _seen;
    std::optional<int> _lastHeardMs;
    int _nowMs = 0;
};

TEST(PlayedMedia, areInTimeWhateverEncodersSend)
{
    const struct {
        const char* name;
        Habits habits;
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
        // The jumps after 3 s fall into this first stretch, so a listener must have recovered from
        // them a second later.
        listener.attend(4000);
        listener.forgive();
        listener.attend(7000);
        // By now 11 s have passed. With a delay of 400 ms the moments up to 9600 are asked for,
        // which leaves a second to spare; 12 s were sent, so nothing runs dry.
        EXPECT_GT(listener.heardShare(4000, 10'000 - mostDelayMs), 0.98);
        EXPECT_GT(listener.seenShare(4000, 10'000 - mostDelayMs), 0.98);
        EXPECT_EQ(listener.silenceMs, 0);
        EXPECT_LE(listener.mostOffMs, 100) << "lips and sound";
        EXPECT_LE(listener.delayMs, mostDelayMs);
    }
}

TEST(PlayedMedia, reachWhoOnlyWatchesLateRatherThanNever)
{
    constexpr double patienceSeconds = 6.5;
    // This patience is longer than the line's gaps of 4 s, so the listener may fall far enough
    // behind to play across them.
    Listener watching(0.3, patienceSeconds);
    Listener talking;
    for (Listener* listener : {&watching, &talking}) {
        listener->present(39'000, {}, falteringLine);
        // Ends within the fourth gap, from 36 to 40 s. The patient listener has to be still
        // playing from the buffer then, while the other's delay is the one last measured.
        listener->attend(39'000);
    }
    EXPECT_GT(watching.heardShare(0, 34'000), 0.9);
    EXPECT_LT(watching.delayMs, 6000);
    EXPECT_LE(std::abs(watching.lipsOffMs), 100);
    EXPECT_LT(talking.delayMs, 1500) << "who talks with others must not answer late";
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
        const auto stalling = [](double lostMs, double afterMs) {
            return [=](double sentMs) {
                // INFINITY is a float, and both returns of the lambda must have the same type.
                if (sentMs >= beginMs && sentMs < beginMs + lostMs)
                    return static_cast<double>(INFINITY);
                // From the stall on, nothing arrives before its end and the extra wait: with 2000
                // ms more, what is sent at 7000 comes at 8000, and what is sent at 8500 is on time
                // again.
                return sentMs < beginMs ? sentMs : std::max(sentMs, endMs + afterMs);
            };
        };
        Listener listener(0.3, 6.5);
        // Only pictures are ever lost. The sound is merely late, so all of it can still be heard.
        listener.present(18'000, {}, stalling(0, soundAfterMs), stalling(picturesLostMs, picturesAfterMs));
        listener.attend(17'000);
        EXPECT_LE(listener.longestLossMs(10'000), 100);
        EXPECT_LE(std::abs(listener.lipsOffMs), 100);
    }
}

TEST(PlayedMedia, catchUpWithoutAWord)
{
    Listener listener(0.3, 6.5);
    // Holds 1.5 s of media back until 3500. The patient listener then plays on with that delay.
    listener.present(39'000, {}, [](double sentMs) { return sentMs < 2000 || sentMs > 3500 ? sentMs : 3500; });
    listener.attend(5000);
    EXPECT_GT(listener.delayMs, 1200);
    listener.forgive();
    // The delay must shrink by at least 750 ms here while no block is silent, so it can't be done
    // by one audible cut.
    listener.attend(33'000);
    EXPECT_LT(listener.delayMs, 450);
    EXPECT_EQ(listener.silenceMs, 0);
    EXPECT_LE(listener.mostOffMs, 100);
}

TEST(PlayedMedia, areThereSoonAfterASeekHoweverFarBackTheKeyFrameIs)
{
    constexpr double soughtSeconds = 23;
    Listener listener;
    listener.stream->play(u"film"_s, PlayRange::recorded());
    listener.channel->status("NetStream.Play.Start");
    listener.stream->seek(soughtSeconds);
    listener.channel->status("NetStream.Seek.Notify");
    // Squeezes 30 s of media into a fraction of a millisecond and keeps their order, as a server
    // does that sends a film faster than it plays.
    const auto atOnce = [](double sentMs) { return sentMs / 1e6; };
    // Key frames come every 600 pictures, that is at 0 and 24 s. To show second 23, the whole way
    // from 0 has to be decoded.
    listener.present(30'000, {.keyFrameInterval = 600}, atOnce);
    listener.attend(500);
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
        // Delivers what is due up to 2980, so the key frame of 3000 is not there yet.
        listener.attend(keyFrameMs);
        ASSERT_FALSE(listener.stream->pictures()->picture());
        // Far less than the buffer time of either round: the first picture is shown ahead of its
        // turn.
        listener.attend(60);
        EXPECT_TRUE(listener.stream->pictures()->picture());
        listener.attend(3000);
        EXPECT_LE(std::abs(listener.lipsOffMs), 100) << "the next ones wait for their time";
        EXPECT_GT(listener.seenShare(keyFrameMs, keyFrameMs + 900), 0.98);
    }
}

TEST(PlayedMedia, showADesktopOnWhichNothingMoves)
{
    Listener listener;
    // One single picture and no sound, handed over directly: neither a second picture nor a sound
    // clock may be needed to show it.
    for (const auto& picture : clockMedia::pictures(clockMedia::pictureStepMs, 1))
        listener.channel->onMedia(picture);
    listener.attend(100);
    EXPECT_TRUE(listener.stream->pictures()->picture()) << "the next one may take 10 s";
}

TEST(PlayedMedia, areNotTakenForASlowMachineAfterARest)
{
    constexpr double restMs = 4000;
    StreamDecoder decoder(std::make_shared<SoundTrack>(), [] {});
    std::vector<PlayBuffer::Unit> first;
    std::vector<PlayBuffer::Unit> later;
    for (const auto& picture : clockMedia::pictures(900, 1000)) {
        const bool isFirst = first.empty();
        // One sequence is split, so the later pictures build on the first. They are placed 4 s on,
        // from 4040 to 4880, as after a rest of the presenter.
        const double positionMs = isFirst ? 0 : picture.timestamp + restMs;
        (isFirst ? first : later).push_back({.isVideo = true, .positionMs = positionMs, .body = picture.body});
    }
    decoder.decode(std::move(first));
    // The first picture must be done before the rest comes. Then the decoder has been idle, and
    // the wide step in position is no backlog.
    ASSERT_TRUE(testing::waitFor([&] { return decoder.isIdle(); }));
    decoder.decode(std::move(later));
    EXPECT_FALSE(decoder.isTooSlow()) << "it has only just got them";
}

TEST(PlayedMedia, haveNoGapsForWhoTalksAlong)
{
    // With no buffer time asked for, the stream itself has to keep enough in hand for the up to 20
    // ms by which this line varies.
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
