/*
 * Feeds sound of a constant level into tracks and looks at single samples of what comes out. One
 * test sums two tracks in a mixer, the other writes and reads one track by turns while the source
 * runs too slow or too fast. As the level never changes, a zero can only be a gap or silence.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "runtime/media/SoundMixer.h"

namespace aulivo {
namespace {

constexpr std::size_t millisecond = SoundTrack::sampleRate * SoundTrack::channels / 1000;

std::vector<float> level(float value, double ms)
{
    return std::vector<float>(static_cast<std::size_t>(ms) * millisecond, value);
}

TEST(SoundMixer, mixesEachTrackAtItsVolume)
{
    SoundMixer mixer;
    const auto loud = std::make_shared<SoundTrack>();
    auto soft = std::make_shared<SoundTrack>();
    for (const auto& track : {loud, soft}) {
        mixer.add(track);
        track->write(level(0.4F, SoundTrack::mostAheadMs));
    }
    soft->setVolume(0.5);
    // The 9 has to be overwritten even while no track plays.
    auto heard = level(9, 10);
    mixer.read(heard);
    EXPECT_EQ(heard.back(), 0) << "nothing is heard before its time";
    loud->setPlaying(true);
    soft->setPlaying(true);
    mixer.read(heard);
    EXPECT_FLOAT_EQ(heard.back(), 0.6F);
    // The mixer must not keep a track alive: 0.4 + 0.5 * 0.4 = 0.6 falls back to 0.4 once the last
    // owner lets go.
    soft.reset();
    mixer.read(heard);
    EXPECT_FLOAT_EQ(heard.back(), 0.4F);
}

TEST(SoundTrack, keepsUpWithASourceWhoseClockDiffers)
{
    for (const double drift : {0.99, 1.01}) {
        SoundTrack track;
        track.setPlaying(true);
        track.write(level(1, SoundTrack::mostAheadMs));
        double owed = 0;
        int gaps = 0;
        for (int i = 0; i < 10'000; ++i) {  // a hundred seconds
            owed += 10 * drift;
            // Only whole milliseconds are written and the rest is carried over: at 0.99, 9.9 gives
            // 9 and leaves 0.9, then 10.8 gives 10.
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
        EXPECT_EQ(rest[millisecond * static_cast<std::size_t>(2.5 * SoundTrack::mostAheadMs)], 0)
            << "sound must not fall behind the picture";
    }
}

}  // namespace
}  // namespace aulivo
