/*
 * Plays a speaker with a camera over a simulated network and checks how much sound and how many
 * pictures get through, and how late. An Outbox writes to PlayedNetwork and learns about it from
 * bytesToSend(), while Speaker asks the outbox before each sound or picture whether to leave it
 * out. Tests change the network's fields midway and then look at the speaker's counts. All of it
 * runs on the schedule's clock, so nothing drains or gets confirmed until letPass() moves time on.
 * Only the last test reads the sent bytes back.
 */
#include "runtime/rtmp/Outbox.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <deque>
#include <random>
#include <ranges>

#include "runtime/rtmp/ChunkReader.h"
#include "runtime/rtmp/ControlMessage.h"
#include "runtime/time/Schedule.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;

// One sound each 20 ms makes 50 a second, one picture each 60 ms nearly 17. Loops step by soundMs
// and test for multiples of pictureMs, so pictureMs has to stay a multiple of soundMs.
constexpr int soundMs = 20;
constexpr int pictureMs = 60;

double now()
{
    return Schedule::instance().now();
}

/// A network that sends one packet after the other, and brings confirmations back after the way there and back.
class PlayedNetwork final : public Transport {
public:
    // The same number is bits per millisecond, so bytes * 8 / kbitPerSecond gives milliseconds. It
    // must not be 0.
    double kbitPerSecond = 10'000;
    // There and back together: it is added once, on arrival, and confirmations add no way of their
    // own.
    double wayMs = 0;
    double unrestMs = 0;    // by which packets come later at random
    double downloadMs = 0;  // by which confirmations wait behind a download, at most
    QByteArray sent;

    void open() override {}
    void close() override {}
    void send(const QByteArray& bytes) override
    {
        sent += bytes;
        constexpr qsizetype packet = 1400;
        constexpr double confirmsEveryMs = 40;
        for (qsizetype left = bytes.size(); left > 0; left -= packet) {
            const qsizetype size = std::min(left, packet);
            // A packet starts when the line is free, but not before now, so idle time is not saved
            // up. At 300 kbit/s a full packet keeps the line busy for 1400 * 8 / 300 = 37 ms.
            _freeAtMs = std::max(_freeAtMs, now()) + static_cast<double>(size) * 8 / kbitPerSecond;
            // The tiny addition keeps the range from being empty when there is no unrest.
            const double unrest = std::uniform_real_distribution<>(0, unrestMs + 1e-9)(_random);
            // The maximum keeps packets in order: one that is late holds up those behind it, as
            // TCP does.
            _arrivedAtMs = std::max(_arrivedAtMs, _freeAtMs + wayMs + unrest);
            _confirmedAtMs = std::max(_confirmedAtMs, _arrivedAtMs + waitBackMs());
            // Confirmations come in batches, at multiples of 40 ms: one due at 41 ms counts from
            // 80 ms on. The outbox thus sees the waiting bytes fall in steps.
            _packets.push_back({std::ceil(_confirmedAtMs / confirmsEveryMs) * confirmsEveryMs, size});
        }
    }
    void stall(double ms) { _freeAtMs = std::max(_freeAtMs, now()) + ms; }
    void losePacket() { _arrivedAtMs = std::max(_freeAtMs, now()) + 2 * wayMs; }  // until then all others wait, too

    // The time until the line has sent all it was given, without the way. This is the truth
    // against which the outbox's estimates are measured.
    [[nodiscard]] double delayMs() const { return std::max(0.0, _freeAtMs - now()); }
    [[nodiscard]] std::int64_t bytesToSend() const override
    {
        std::int64_t bytes = 0;
        // Confirmation times never fall from front to back, so the first confirmed packet from
        // behind ends the count. Packets are never removed, and this spares a walk through all of
        // them.
        for (const Packet& packet : _packets | std::views::reverse) {
            if (packet.confirmedAtMs <= now())
                break;
            bytes += packet.size;
        }
        return bytes;
    }
    // Packets behind a lost one are not reported here, so the outbox has to notice them by missing
    // confirmations.
    [[nodiscard]] std::uint32_t packetsHeldBack() const override { return 0; }

private:
    struct Packet {
        double confirmedAtMs;
        qsizetype size;
    };

    /// A download fills the line more and more, until something of it gets lost.
    [[nodiscard]] double waitBackMs() const
    {
        // Rises from 60 to 100 % of downloadMs within 6 s, then drops back: with 1000 ms it is 800
        // ms after 3 s.
        constexpr double losesEachMs = 6000;
        return downloadMs * (0.6 + 0.4 * std::fmod(now(), losesEachMs) / losesEachMs);
    }

    // The fixed seed makes each run draw the same unrest.
    std::mt19937 _random{1};
    std::vector<Packet> _packets;
    double _freeAtMs = 0;
    double _arrivedAtMs = 0;
    double _confirmedAtMs = 0;
};

/// Speaks in front of a camera, and leaves out the pictures and the sound that would be late.
class Speaker {
public:
    // With seesNetwork the speaker decides by the network's true delay and sends past the outbox,
    // as a measure of what is possible.
    explicit Speaker(bool seesNetwork = false) : _seesNetwork(seesNetwork)
    {
        // At RTMP's initial chunk size of 128 a picture of 3000 bytes would need 24 chunk headers;
        // with 1400 it needs 3.
        _outbox.send(controlMessage::number(RtmpMessage::Type::ChunkSize, 1400));
    }

    // Has to be declared before _outbox, which is built from it.
    const std::shared_ptr<PlayedNetwork> network = make<PlayedNetwork>();
    int sounds = 0;  // that were sent
    int pictures = 0;
    double lateMs = 0;  // all sounds together
    double mostLateMs = 0;

    void speak(qsizetype bytes)
    {
        // A sound left out is not counted, so tests find losses by comparing sounds with what was
        // offered.
        if ((_seesNetwork ? network->delayMs() : _outbox.log().delayMs()) > 2000)
            return;
        send(RtmpMessage::Type::Audio, bytes);
        // Read from the network even if the outbox decided, so that an estimate that is too low
        // shows up as lateness.
        const double ms = network->delayMs();
        ++sounds;
        lateMs += ms;
        mostLateMs = std::max(mostLateMs, ms);
    }
    void show(qsizetype bytes)
    {
        // The limits differ because the outbox is asked how long pictures have waited, the network
        // how long all that it holds will take.
        if (_seesNetwork ? network->delayMs() > 400 : _outbox.picturesWaitedMs() > 200)
            return;
        send(RtmpMessage::Type::Video, bytes);
        ++pictures;
    }
    /// The first picture and one each 3 s are key pictures. Returns how many were sent.
    int speakFor(int seconds, qsizetype soundBytes, qsizetype pictureBytes, qsizetype keyPictureBytes)
    {
        // The difference leaves pictures at their running total. Time counts from 0 in each call,
        // so each call begins with a key picture.
        const int before = pictures;
        for (int ms = 0; ms < seconds * 1000; ms += soundMs) {
            speak(soundBytes);
            if (ms % pictureMs == 0)
                show(ms % 3000 == 0 ? keyPictureBytes : pictureBytes);
            letPass(soundMs);
        }
        return pictures - before;
    }

private:
    void send(RtmpMessage::Type type, qsizetype bytes)
    {
        const QByteArray body(bytes, 'x');
        if (_seesNetwork)
            network->send(body);
        else
            _outbox.send({type, 1, static_cast<std::uint32_t>(now()), body});
    }

    Outbox _outbox{network};
    bool _seesNetwork;
};

TEST(Outbox, tellsASlowNetworkFromALongWay)
{
    struct Network {
        double kbitPerSecond, wayMs;
        int secondsWithoutPicture = 0;
    };
    // Sound takes 40 kbit/s and pictures about 416, so lines of 600 and 5000 carry everything,
    // while those of 250 and 150 force the speaker to leave pictures out. A longer way alone must
    // not have that effect.
    const struct {
        Network first, then;
        int leastPicturesPerSecond;
        double mostLateMs;
    } cases[] = {
        {{5000, 30}, {5000, 450}, 12, 400},    {{5000, 30}, {600, 450}, 12, 400},   {{5000, 30}, {5000, 900}, 12, 400},
        {{5000, 900}, {5000, 30}, 12, 400},    {{250, 30}, {250, 30}, 5, 1100},     {{5000, 30}, {250, 30}, 5, 1100},
        {{5000, 450}, {5000, 1400}, 10, 400},  {{150, 60}, {150, 60}, 3, 1600},     {{5000, 30}, {150, 60}, 3, 1600},
        {{5000, 30}, {5000, 900, 5}, 12, 400}, {{5000, 300}, {5000, 480}, 12, 400},
    };
    constexpr int secondsOfEach = 15;
    constexpr int soundBytes = 100;
    constexpr int pictureBytes = 3000;

    for (const auto& [first, then, leastPicturesPerSecond, mostLateMs] : cases) {
        SCOPED_TRACE(::testing::Message()
                     << then.kbitPerSecond << " kbit/s, " << first.wayMs << " to " << then.wayMs << " ms");
        Speaker speaker;
        for (const Network& present : {first, then}) {
            speaker.network->kbitPerSecond = present.kbitPerSecond;
            speaker.network->wayMs = present.wayMs;
            // Counts begin anew for the second network, but mostLateMs goes on and covers the
            // change as well.
            speaker.sounds = speaker.pictures = 0;
            for (int ms = 0; ms < secondsOfEach * 1000; ms += soundMs) {
                speaker.speak(soundBytes);
                const bool isKeyFrame = ms % 3000 == 0;
                if (ms % pictureMs == 0 && ms >= present.secondsWithoutPicture * 1000)
                    speaker.show(isKeyFrame ? 3 * pictureBytes : pictureBytes);
                letPass(soundMs);
            }
            // All 15,000 / 20 = 750 sounds must go out, even on the slowest line.
            EXPECT_EQ(speaker.sounds, secondsOfEach * 1000 / soundMs);
            // With 5 s without pictures, 12 a second means at least 12 * (15 - 5) = 120.
            EXPECT_GE(speaker.pictures, leastPicturesPerSecond * (secondsOfEach - present.secondsWithoutPicture));
        }
        EXPECT_LT(speaker.mostLateMs, mostLateMs);
    }
}

/// By little more than bytes may wait for each other.
TEST(Outbox, sendsAsManyPicturesAsBeforeOnceTheWayIsSomewhatLonger)
{
    const struct {
        double kbitPerSecond, wayMs, thenMs;
        qsizetype pictureBytes = 2500;
    } cases[] = {{500, 150, 230}, {500, 300, 390}, {600, 150, 230},       {600, 300, 390},
                 {800, 150, 240}, {800, 200, 350}, {5000, 200, 350, 900}, {5000, 300, 480, 600}};
    for (const auto& [kbitPerSecond, wayMs, thenMs, pictureBytes] : cases) {
        SCOPED_TRACE(::testing::Message() << kbitPerSecond << " kbit/s, " << wayMs << " to " << thenMs << " ms");
        Speaker speaker;
        speaker.network->kbitPerSecond = kbitPerSecond;
        const auto picturesIn = [&](int seconds) {
            return speaker.speakFor(seconds, 100, pictureBytes, 3 * pictureBytes);
        };
        speaker.network->wayMs = wayMs;
        // The first 10 s after each change only let the outbox settle; the next 10 s count. They
        // offer 167 pictures, of which 3 may be missing against before.
        picturesIn(10);
        const int before = picturesIn(10);
        speaker.network->wayMs = thenMs;
        picturesIn(10);
        EXPECT_GE(picturesIn(10), before - 3);
    }
}

TEST(Outbox, sendsAsManyPicturesBesideADownloadAsWithout)
{
    const struct {
        double kbitPerSecond, downloadMs;
    } cases[] = {{600, 600}, {600, 2000}, {2000, 450}, {5000, 1000}};
    for (const auto& [kbitPerSecond, downloadMs] : cases) {
        SCOPED_TRACE(::testing::Message() << kbitPerSecond << " kbit/s, waits of " << downloadMs << " ms");
        Speaker speaker;
        speaker.network->kbitPerSecond = kbitPerSecond;
        speaker.network->wayMs = 30;
        const auto picturesIn = [&](int seconds) { return speaker.speakFor(seconds, 100, 2500, 7500); };
        picturesIn(10);
        const int before = picturesIn(20);
        // Only confirmations wait longer now. The line itself stays as fast, so taking their delay
        // for a full line would cost pictures for nothing.
        speaker.network->downloadMs = downloadMs;
        picturesIn(5);
        EXPECT_GT(picturesIn(20), 0.8 * before);
        EXPECT_LT(speaker.mostLateMs, 400);
    }
}

TEST(Outbox, sendsPicturesAgainOnceTheNetworkIsNoLongerFullOfSound)
{
    // Sound alone needs 40 kbit/s before headers, so these speeds leave next to nothing for
    // pictures of 733 kbit/s. Back at 3000, the outbox gets 5 s to recover and must then send over
    // 150 of 167.
    for (const double slowKbit : {48, 50, 55}) {
        SCOPED_TRACE(slowKbit);
        Speaker speaker;
        speaker.network->wayMs = 220;
        const auto picturesAt = [&](double kbitPerSecond, int seconds) {
            speaker.network->kbitPerSecond = kbitPerSecond;
            return speaker.speakFor(seconds, 100, 5500, 5500);
        };
        picturesAt(3000, 15);
        picturesAt(slowKbit, 25);
        picturesAt(3000, 5);
        EXPECT_GT(picturesAt(3000, 10), 150);
    }
}

TEST(Outbox, takesNoUnrestForAFullNetwork)
{
    const struct {
        double wayMs, unrestMs;
    } cases[] = {{300, 200}, {400, 150}, {400, 200}};
    constexpr int seconds = 30;
    // Three cases of 30 s offer 3 * 500 = 1500 pictures. They need about 600 of the 700 kbit/s, so
    // at most a tenth may be lost to delays that are mere chance.
    constexpr int offered = static_cast<int>(std::size(cases)) * seconds * 1000 / pictureMs;
    int pictures = 0;
    for (const auto& [wayMs, unrestMs] : cases) {
        Speaker speaker;
        speaker.network->kbitPerSecond = 700;
        speaker.network->wayMs = wayMs;
        speaker.network->unrestMs = unrestMs;
        pictures += speaker.speakFor(seconds, 100, 4000, 12'000);
    }
    EXPECT_GT(pictures, 0.9 * offered);
}

TEST(Outbox, takesNoStallForALongWayThatHoldsMuch)
{
    // Only the last phase counts, as speak() resets mostLateMs. There a key picture of 80,000
    // bytes takes 3.6 s at 180 kbit/s, so an outbox that had learned from the stall to let much
    // wait would make sound later than in the run without one.
    const auto mostLateMs = [](double stallMs) {
        Speaker speaker;
        speaker.network->wayMs = 60;
        const auto speak = [&](double kbitPerSecond, int seconds, qsizetype keyBytes) {
            speaker.network->kbitPerSecond = kbitPerSecond;
            speaker.mostLateMs = 0;
            speaker.speakFor(seconds, 70, 2000, keyBytes);
        };
        speak(1500, 10, 40'000);
        speaker.network->stall(stallMs);
        speak(1500, 5, 2000);
        speak(180, 5, 80'000);
        return speaker.mostLateMs;
    };
    EXPECT_LT(mostLateMs(3000), 1.2 * mostLateMs(0));
}

TEST(Outbox, carriesMostOfTheVoiceOverASlowNetworkThatStalls)
{
    constexpr double stallMs = 2500;
    constexpr int secondsFromStallToStall = 7;
    constexpr int stalls = 10;
    // 10 * 7000 / 20 = 3500 sounds. A stall of 2500 ms exceeds the 2000 ms at which speak() falls
    // silent, so some loss is expected; 13 % are 910 ms out of each 7 s.
    constexpr int offered = stalls * secondsFromStallToStall * 1000 / soundMs;
    Speaker speaker;
    speaker.network->kbitPerSecond = 200;
    speaker.network->wayMs = 100;
    const auto speak = [&](int seconds) { speaker.speakFor(seconds, 100, 2500, 7500); };
    speak(10);
    // Leaves the first 10 s, in which the outbox gets to know the line, out of the result.
    speaker.sounds = 0;
    speaker.lateMs = 0;
    for (int i = 0; i < stalls; ++i) {
        speaker.network->stall(stallMs);
        speak(secondsFromStallToStall);
    }
    EXPECT_GT(speaker.sounds, 0.87 * offered);
    EXPECT_LT(speaker.lateMs / speaker.sounds, 900);
}

TEST(Outbox, takesNoNetworkForALongWayThatCannotEvenCarryTheSound)
{
    Speaker speaker;
    speaker.network->kbitPerSecond = 40;
    speaker.network->wayMs = 60;
    for (int ms = 0; ms < 30'000; ms += soundMs) {
        // 130 bytes each 20 ms are 52 kbit/s on a line of 40. Each second spoken adds 0.3 s of
        // delay, 9 s in the end, unless the outbox sees the growing waits as a full line and sound
        // is left out.
        speaker.speak(130);
        letPass(soundMs);
    }
    EXPECT_LT(speaker.mostLateMs, 3000);
}

/// Two people speak alike on lines that go through the same; one of them sees into his.
class Comparison {
public:
    explicit Comparison(unsigned seed) : seed(seed), _random(seed) {}

    const unsigned seed;
    Speaker speaker;
    Speaker knowing{true};

    void goOn(int ms)
    {
        // The first call must set both values, as a speed of 0 would divide by zero in send().
        if (ms == 0 || happensEvery(20'000)) {
            _kbitPerSecond = any(100, 10'000);
            _wayMs = any(5, 1450);
        }
        if (happensEvery(10'000))
            _isFilmed = !_isFilmed;
        // All chances are drawn once, before the loop, so that both speakers meet the same fate.
        const double stallMs = happensEvery(15'000) ? any(200, 2000) : 0;
        const bool losesPacket = happensEvery(5000);
        const auto pictureBytes = static_cast<qsizetype>(_pictureBytes * any(0.7, 1.4));
        for (Speaker* each : {&speaker, &knowing}) {
            each->network->kbitPerSecond = _kbitPerSecond;
            each->network->wayMs = _wayMs;
            // Without a stall this passes 0, which leaves the delay as it is.
            each->network->stall(stallMs);
            if (losesPacket)
                each->network->losePacket();
            each->speak(_soundBytes);
            if (_isFilmed && ms % pictureMs == 0)
                each->show(ms % (15 * pictureMs) == 0 ? 5 * pictureBytes : pictureBytes);
        }
    }

private:
    // Holds if goOn() is called once per soundMs: for 20,000 ms the chance is 20 / 20,000, once in
    // 1000 steps on average.
    bool happensEvery(double ms) { return std::uniform_real_distribution<>(0, ms)(_random) < soundMs; }
    double any(double least, double most)  // of any magnitude
    {
        // Even on a logarithmic scale: between 100 and 10,000, half of the values lie below 1000.
        return std::exp(std::uniform_real_distribution<>(std::log(least), std::log(most))(_random));
    }

    // Has to stand before _soundBytes and _pictureBytes, whose initial values are drawn from it.
    std::mt19937 _random;
    double _kbitPerSecond = 0;
    double _wayMs = 0;
    bool _isFilmed = true;
    qsizetype _soundBytes = static_cast<qsizetype>(any(40, 130));
    double _pictureBytes = any(800, 3000);
};

TEST(Outbox, tellsNearlyAsMuchAsWhoSeesIntoTheNetwork)
{
    constexpr int seconds = 60;
    constexpr unsigned lineCount = 30;
    // A deque leaves its elements in place when it grows at the end. The index serves as seed, so
    // a failing line can be played again.
    std::deque<Comparison> lines;
    while (lines.size() < lineCount)
        lines.emplace_back(static_cast<unsigned>(lines.size()));
    for (int ms = 0; ms < seconds * 1000; ms += soundMs) {
        for (Comparison& line : lines)
            line.goOn(ms);
        // Time passes once for all lines together, after each has had its turn.
        letPass(soundMs);
    }

    constexpr int offered = seconds * 1000 / soundMs;
    int sounds = 0;
    double lateMs = 0;
    double knownLateMs = 0;
    for (const Comparison& line : lines) {
        SCOPED_TRACE(line.seed);
        // A single line may lose a tenth of its 3000 sounds, but all 30 together only one in a
        // hundred.
        EXPECT_GT(line.speaker.sounds, 0.9 * offered);
        EXPECT_GT(line.speaker.pictures, 0.5 * line.knowing.pictures);
        sounds += line.speaker.sounds;
        lateMs += line.speaker.lateMs;
        knownLateMs += line.knowing.lateMs;
    }
    EXPECT_GT(sounds, 0.99 * offered * lineCount);
    EXPECT_LT(lateMs, 1.15 * knownLateMs);
}

/// What ends a stream, for one, comes behind its last picture.
TEST(Outbox, letsSoundPassPicturesAndNothingElse)
{
    using enum RtmpMessage::Type;
    const auto network = make<PlayedNetwork>();
    network->kbitPerSecond = 300;
    network->wayMs = 60;
    Outbox outbox(network);
    outbox.send(controlMessage::number(ChunkSize, 1400));
    std::string sent;
    // The name fills the whole body, so the first byte is enough to recognise a message later.
    const auto send = [&](RtmpMessage::Type type, char name, qsizetype size) {
        outbox.send({type, 1, static_cast<std::uint32_t>(now()), QByteArray(size, name)});
        letPass(soundMs);
    };
    // At 300 kbit/s this picture takes over a second, so all that follows is sent while it is
    // still under way.
    send(Video, 'P', 40'000);
    send(Audio, 's', 100);
    send(Video, 'Q', 5000);
    send(Audio, 't', 100);
    send(CommandAmf0, 'C', 50);
    send(Video, 'R', 5000);
    letPass(2000);

    ChunkReader reader;
    reader.feed(network->sent);
    while (const auto message = reader.next()) {
        if (message->type != ChunkSize)
            sent += message->body[0];
    }
    // The reader gives a message when its last chunk has come, so both sounds overtake P and Q.
    // The command is small but stays behind Q, and R stays behind the command.
    EXPECT_EQ(sent, "stPQCR");
    // After 2 s nothing may be left half sent; all of it needs about 1.4 s.
    EXPECT_FALSE(reader.isAmidMessage());
}

}  // namespace
}  // namespace aulivo
