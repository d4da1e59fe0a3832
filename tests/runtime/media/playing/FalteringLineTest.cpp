/*
 * Counts how often, and for how long, a voice breaks off on a line that stalls, and expects
 * PlayBuffer to do no worse than a simple model which knows the stalls. In steps of 20 ms,
 * arrivedMs() says how far the sound has come, both players play up to there, and Holes listens to
 * each. PlayedTime has to move on by the same step at the end of every round, as the buffer isn't
 * told the time. A patient player stands for somebody who only watches, an impatient one for
 * somebody who answers and needs a short delay.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <random>
#include <utility>
#include <vector>

#include "runtime/media/codecs/MediaTag.h"
#include "runtime/media/playing/PlayBuffer.h"
#include "support/PlayedTime.h"

namespace aulivo {
namespace {

// A voice over a line that stalls again and again, as two players hear it: ours, which must find out what the line is
// like, and a plain one that is told.

constexpr double stepMs = 20;  // each brings one message of sound
constexpr double fillMs = 300;
constexpr double maxMs = 800;
constexpr double patienceMs = 9000;

/// What is said meanwhile comes when it ends.
struct Stall {
    double beginMs;
    double endMs;
};

class OurPlayer {
public:
    explicit OurPlayer(bool isPatient, bool isLive = true)
    {
        _buffer.setLive(isLive);
        _buffer.setFillLength(fillMs);
        _buffer.setMaxLength(maxMs);
        _buffer.setPatience(isPatient ? patienceMs : 0);
    }

    void play(double arrivedMs)
    {
        // During a stall arrivedMs stands still and nothing is added; afterwards all that was held
        // up comes at once, 35 messages after 700 ms.
        for (; _nextMs < arrivedMs; _nextMs += stepMs)
            _buffer.add({RtmpMessage::Type::Audio, 0, static_cast<std::uint32_t>(_nextMs), _sound});
        _buffer.update();
        (void)_buffer.take(0);
    }

    // One step of tolerance, as the position may run a little past the last message before that is
    // a hole.
    [[nodiscard]] bool isSilent() const
    {
        return !_buffer.isRunning() || _buffer.positionMs() > _buffer.endMs() + stepMs;
    }
    [[nodiscard]] double positionMs() const { return _buffer.positionMs(); }

private:
    const QByteArray _sound = AudioTag{.data = "sound"}.toBody();
    PlayBuffer _buffer;
    double _nextMs = 0;
};

// The measure for ours: it computes only a position and is told how much to keep in hand.
class ToldPlayer {
public:
    explicit ToldPlayer(bool isPatient) : _isPatient(isPatient) {}

    void play(double arrivedMs, double reserveMs)
    {
        // Once it has run dry, it waits until something new has come.
        if (_isSilent && arrivedMs <= _positionMs)
            return;
        // So it catches up by 1 ms in each step if patient, by 4 ms otherwise, while there is more
        // in hand than the reserve.
        const double quickly = _isPatient ? 1.05 : 1.2;
        _positionMs += stepMs * (arrivedMs - _positionMs > reserveMs ? quickly : 1);
        // Who answers never falls more than 800 ms behind what has come; the rest is skipped.
        if (!_isPatient)
            _positionMs = std::max(_positionMs, arrivedMs - maxMs);
        // Has to be found out before the position is cut back to what has arrived, or it would
        // never be silent.
        _isSilent = _positionMs > arrivedMs;
        _positionMs = std::min(_positionMs, arrivedMs);
    }

    [[nodiscard]] bool isSilent() const { return _isSilent; }

private:
    const bool _isPatient;
    double _positionMs = -fillMs;
    bool _isSilent = false;
};

class Holes {
public:
    void listen(bool isSilent)
    {
        // Silence before the first sound is no hole.
        _hasBegun |= !isSilent;
        // Counts where a hole begins, so _wasSilent may change only after this.
        count += _hasBegun && isSilent && !_wasSilent;
        lengthMs += _hasBegun && isSilent ? stepMs : 0;
        _wasSilent = isSilent;
    }

    int count = 0;
    double lengthMs = 0;

private:
    bool _hasBegun = false;
    bool _wasSilent = false;
};

/// Up to there everything has come.
double arrivedMs(const std::vector<Stall>& stalls, double nowMs)
{
    // A stall from 5000 to 5700 holds at 5000 until 5699; at 5700 everything is there.
    const auto isMeant = [nowMs](const Stall& stall) { return nowMs >= stall.beginMs && nowMs < stall.endMs; };
    const auto stall = std::ranges::find_if(stalls, isMeant);
    return stall == stalls.end() ? nowMs : stall->beginMs;
}

/// What has happened twice in the last half minute may happen again.
double reserveMs(bool isPatient, const std::vector<Stall>& stalls, double nowMs)
{
    constexpr double neededAheadMs = 50;
    // Zeros for lines that have stalled less than twice.
    std::vector<double> lengths{0, 0};
    for (const auto& [beginMs, endMs] : stalls) {
        if (endMs <= nowMs && endMs > nowMs - 30'000)
            lengths.push_back(endMs - beginMs);
    }
    std::ranges::sort(lengths, std::greater());
    // Two stalls of 700 ms need 750, a single one leaves it at 300. The most is 800 for who
    // answers and 4500 for who is patient.
    return std::max(fillMs, std::min(lengths[1] + neededAheadMs, isPatient ? patienceMs / 2 : maxMs));
}

/// How often the voice breaks off in two minutes. Tests on the way that who answers is in time. The line may get slower
/// by so much on the way, for good.
int holesOn(const std::vector<Stall>& stalls, bool isPatient, double slowerMs = 0)
{
    constexpr double slowerAfterMs = 20'000;
    constexpr double soonMs = 3000;
    constexpr double toleratedMs = 120;
    OurPlayer ours(isPatient);
    ToldPlayer told(isPatient);
    Holes ourHoles;
    Holes toldHoles;
    double quietSinceMs = 0;
    double untilMs = 0;
    for (double nowMs = 0; nowMs < 120'000; nowMs += stepMs) {
        const double sentMs = nowMs < slowerAfterMs ? nowMs : nowMs - slowerMs;
        // Never goes back: if the line gets slower by 1000 at 20'000, what is sent falls back to
        // 19'000, and nothing new comes for a second.
        untilMs = std::max(untilMs, arrivedMs(stalls, sentMs));
        ours.play(untilMs);
        told.play(untilMs, reserveMs(isPatient, stalls, sentMs));
        ourHoles.listen(ours.isSilent());
        toldHoles.listen(told.isSilent());
        // The last moment when something was still on its way; only 3 s later is the delay tested.
        quietSinceMs = untilMs != sentMs ? nowMs : quietSinceMs;
        if (!isPatient && nowMs > quietSinceMs + soonMs) {
            // The reserve of 3 s ago, so a stall just forgotten may still count while the delay
            // shrinks.
            EXPECT_LE(sentMs - ours.positionMs(), reserveMs(isPatient, stalls, sentMs - soonMs) + toleratedMs);
        }
        testing::PlayedTime::current()->sleep(stepMs);
    }
    EXPECT_LE(ourHoles.count, toldHoles.count);
    EXPECT_LE(ourHoles.lengthMs, toldHoles.lengthMs);
    return ourHoles.count;
}

// With 200'000 between them there is only the one at 5000, and with a length of 0 none holds
// anything up.
std::vector<Stall> regularStalls(double lengthMs, double everyMs)
{
    std::vector<Stall> stalls;
    for (double ms = 5000; ms < 120'000; ms += everyMs)
        stalls.push_back({ms, ms + lengthMs});
    return stalls;
}

TEST(FalteringLine, isHeardWithoutHolesOnceItIsKnown)
{
    // Two holes are the price for getting to know a line, as only a repeated stall justifies a
    // reserve. Getting slower costs one more.
    const struct {
        const char* name;
        bool isPatient;
        double stallMs;
        double everyMs;
        int holes;
        double slowerMs = 0;
    } cases[] = {
        {"who answers, a good line", false, 0, 200'000, 0},
        {"who answers, a single stall", false, 700, 200'000, 1},
        {"who answers, stalls again and again", false, 700, 5000, 2},
        {"who answers, and the line gets slower, too", false, 700, 5000, 3, 1000},
        {"who watches, a good line", true, 0, 200'000, 0},
        {"who watches, stalls again and again", true, 1000, 5000, 2},
        {"who watches, long ones", true, 4000, 12'000, 2},
        {"who watches, and the line gets slower, too", true, 1000, 5000, 3, 2000},
    };
    for (const auto& [name, isPatient, stallMs, everyMs, holes, slowerMs] : cases) {
        SCOPED_TRACE(name);
        EXPECT_EQ(holesOn(regularStalls(stallMs, everyMs), isPatient, slowerMs), holes);
    }
}

TEST(FalteringLine, isHeardAsWellAsByWhoIsToldOfAllStalls)
{
    std::mt19937 random(static_cast<unsigned>(GTEST_FLAG_GET(random_seed)));
    // In steps of 20 ms: 75 to 600 are 1.5 to 12 s between stalls, 5 to 50 are stalls of 0.1 to 1
    // s, and up to 3 s for the patient.
    const auto between = [&](int least, int most) {
        return stepMs * std::uniform_int_distribution(least, most)(random);
    };
    for (int i = 0; i < 40; ++i) {
        SCOPED_TRACE(i);
        const bool isPatient = i % 2 != 0;
        std::vector<Stall> stalls;
        for (double ms = 5000; ms < 110'000; ms = stalls.back().endMs + between(75, 600))
            stalls.push_back({ms, ms + between(5, isPatient ? 150 : 50)});
        // The comparison with the told player is made inside, so the count isn't needed.
        holesOn(stalls, isPatient);
    }
}

/// As wifi whose device looks for other networks now and then, and hears nothing meanwhile.
TEST(FalteringLine, isKnownAlsoWhereItIsNeverQuiteEven)
{
    constexpr double mostUnrestMs = 200;
    std::mt19937 random(static_cast<unsigned>(GTEST_FLAG_GET(random_seed)));
    std::uniform_real_distribution unrestMs(0.0, mostUnrestMs);
    const auto stalls = regularStalls(1300, 13'000);
    OurPlayer ours(true);
    Holes holes;
    double untilMs = 0;
    for (double nowMs = 0; nowMs < 120'000; nowMs += stepMs) {
        // Unrest only delays, and the maximum keeps what has come from being taken back.
        untilMs = std::max(untilMs, arrivedMs(stalls, nowMs) - unrestMs(random));
        ours.play(untilMs);
        // From the third stall on, at 31'000, when two have shown what the line is like.
        if (nowMs >= stalls[2].beginMs)
            holes.listen(ours.isSilent());
        testing::PlayedTime::current()->sleep(stepMs);
    }
    EXPECT_EQ(holes.lengthMs, 0);
}

TEST(FalteringLine, hurriesNoRecording)
{
    OurPlayer recording(true, false);
    const auto stalls = regularStalls(2000, 7000);
    for (double nowMs = 0, heardMs = 0; nowMs < 60'000; nowMs += stepMs) {
        recording.play(arrivedMs(stalls, nowMs));
        // In a step of 20 ms the position may move 20 at most, even with 2 s of sound just come
        // in: a recording has no delay to make up.
        EXPECT_LE(recording.positionMs() - std::exchange(heardMs, recording.positionMs()), stepMs);
        testing::PlayedTime::current()->sleep(stepMs);
    }
}

}  // namespace
}  // namespace aulivo
