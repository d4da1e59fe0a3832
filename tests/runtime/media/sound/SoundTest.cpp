/*
 * Writes interleaved float samples into SoundTrack objects and reads blocks of ten milliseconds
 * back, either from the track itself or through a SoundMixer. Where a PlayClock is shared, the
 * test steers it by hand, so it decides which written moment is due. The loops count time in
 * blocks read, and the samples are made so that their values reveal gaps, lag, pitch or loudness.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "runtime/media/sound/SoundMixer.h"

namespace aulivo {
namespace {

constexpr std::size_t millisecond = SoundTrack::sampleRate * SoundTrack::channels / 1000;

// The cast drops any fraction of a millisecond, so callers have to carry it over themselves.
std::vector<float> level(float value, double ms)
{
    return std::vector<float>(static_cast<std::size_t>(ms) * millisecond, value);
}

TEST(SoundMixer, mixesEachTrackAtItsVolume)
{
    SoundMixer mixer;
    const auto clock = std::make_shared<PlayClock>();
    const auto loud = std::make_shared<SoundTrack>(clock);
    auto soft = std::make_shared<SoundTrack>(clock);
    for (const auto& track : {loud, soft}) {
        mixer.add(track);
        track->write(level(0.4F, SoundTrack::mostAheadMs), 0);
    }
    soft->setVolume(0.5);
    // Filled with 9, so the zero expected below can only come from read writing over the buffer.
    auto heard = level(9, 10);
    mixer.read(heard);
    EXPECT_EQ(heard.back(), 0) << "nothing is heard before its time";
    clock->steer(0, 1);
    mixer.read(heard);
    EXPECT_FLOAT_EQ(heard.back(), 0.6F);
    // The test held the last reference outside the mixer, so the drop from 0.4 + 0.4 * 0.5 = 0.6
    // to 0.4 shows that the mixer keeps no track playing by itself.
    soft.reset();
    mixer.read(heard);
    EXPECT_FLOAT_EQ(heard.back(), 0.4F);
}

TEST(SoundTrack, keepsUpWithASourceWhoseClockDiffers)
{
    for (const double drift : {0.99, 1.01}) {
        SoundTrack track;
        track.write(level(1, SoundTrack::mostAheadMs));
        double owed = 0;
        int gaps = 0;
        for (int i = 0; i < 10'000; ++i) {  // a hundred seconds
            // At 0.99 the first round owes 9.9, writes 9 and carries 0.9; the next owes 10.8 and
            // writes 10. Over the whole loop the source is a second short, or at 1.01 a second
            // over.
            owed += 10 * drift;
            const double whole = std::floor(owed);
            track.write(level(1, whole));
            owed -= whole;
            auto heard = level(0, 10);
            track.mixInto(heard);
            gaps += heard.back() == 0;
        }
        EXPECT_EQ(gaps, 0) << drift;
        auto rest = level(0, 1000);
        track.mixInto(rest);
        // Nothing is written any more, so a zero here bounds what had piled up. The index stays
        // inside the block only while mostAheadMs is below 400.
        EXPECT_EQ(rest[millisecond * static_cast<std::size_t>(2.5 * SoundTrack::mostAheadMs)], 0)
            << "sound must not fall behind the picture";
    }
}

/// The picture does. The louder, the later: it is most like itself after the shortest while, as some voices are.
TEST(SoundTrack, keepsUpWithAClockThatHurries)
{
    constexpr double speed = 1.2;
    constexpr double loudestMs = 10'000;
    const auto clock = std::make_shared<PlayClock>();
    SoundTrack track(clock);
    double written = 0;
    double mostBehindMs = 0;
    for (double ms = 0; ms < loudestMs; ms += 10 * speed) {
        clock->steer(ms, speed);
        std::vector<float> samples;
        const double beganMs = written;
        // Each sample holds its own time as a share of loudestMs, so what is heard tells its age:
        // 0.595 heard at 6000 was written for 5950, which is 50 behind.
        for (; written < ms + SoundTrack::mostAheadMs; written += 1000.0 / SoundTrack::sampleRate)
            samples.insert(samples.end(), SoundTrack::channels, static_cast<float>(written / loudestMs));
        track.write(samples, beganMs);
        auto heard = level(0, 10);
        track.mixInto(heard);
        mostBehindMs = std::max(mostBehindMs, ms - heard.front() * loudestMs);
    }
    EXPECT_LT(mostBehindMs, 100);
}

constexpr double hertz = 440;

struct Sides {
    float left;
    float right;
};

/// A tone whose source hurries, as it is heard.
std::vector<float> hurriedTone(Sides sides)
{
    constexpr double speed = 1.05;
    constexpr int seconds = 20;
    const auto clock = std::make_shared<PlayClock>();
    SoundTrack track(clock);
    double written = 0;
    const auto write = [&](double untilMs) {
        std::vector<float> samples;
        const double beganMs = written;
        for (; written < untilMs; written += 1000.0 / SoundTrack::sampleRate) {
            const auto tone = static_cast<float>(std::sin(written / 1000 * hertz * 2 * M_PI));
            samples.insert(samples.end(), {tone * sides.left, tone * sides.right});
        }
        track.write(samples, beganMs);
    };
    std::vector<float> heard;
    for (int ms = 0; ms < seconds * 1000; ms += 10) {
        clock->steer(ms * speed, speed);
        write(ms * speed + SoundTrack::mostAheadMs);
        auto block = level(0, 10);
        track.mixInto(block);
        heard.insert(heard.end(), block.begin(), block.end());
    }
    return heard;
}

TEST(SoundTrack, keepsTheHeightOfVoicesWhenItsSourceHurries)
{
    const auto heard = hurriedTone({1, 1});
    int waves = 0;
    for (std::size_t i = SoundTrack::channels; i < heard.size(); i += SoundTrack::channels)
        waves += heard[i - SoundTrack::channels] < 0 && heard[i] >= 0;
    // One upward crossing is counted per wave. Merely playing faster would give 440 * 1.05 = 462,
    // well outside the tolerance.
    EXPECT_NEAR(waves / static_cast<double>(heard.size() / SoundTrack::channels) * SoundTrack::sampleRate, hertz, 4);
}

TEST(SoundTrack, keepsTheLevelOfVoicesOnEitherSideWhenItsSourceHurries)
{
    constexpr std::size_t wave = 3 * millisecond;  // and a little more
    for (const auto& [left, right] : {Sides{1, 1}, Sides{1, 0}, Sides{0, 1}, Sides{1, -1}}) {
        const auto heard = hurriedTone({left, right});
        float softest = 1;
        // A wave of 440 hertz lasts about 2.3 ms, so each window holds a crest, taken from
        // whichever side is louder.
        for (std::span<const float> rest = heard; rest.size() >= wave; rest = rest.subspan(wave))
            softest = std::min(softest, std::ranges::max(rest.first(wave)));
        EXPECT_GT(softest, 0.95) << left << " on the left, " << right << " on the right";
    }
}

}  // namespace
}  // namespace aulivo
