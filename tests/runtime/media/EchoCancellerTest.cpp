/*
 * Measures in decibels how much echo the canceller removes from a microphone's sound, and how much
 * of the speaker's own voice it costs. `present` gives the played speech, and with a filter the
 * same speech as a room sends it back. `clean` feeds both to a new canceller in turns, as sound
 * cards would, and the tests compare stretches of the result, given in seconds, with what went in.
 * The sounds here have one channel; only what is played is spread over several.
 */
#include "runtime/media/EchoCanceller.h"

#include <gtest/gtest.h>

#include "runtime/media/SoundTrack.h"
#include "speech.h"

namespace aulivo {
namespace {

using testing::present;
using testing::Sound;

constexpr std::size_t second = SoundTrack::sampleRate;

/// What the canceller leaves, where sound cards take and give so many samples at a time.
Sound clean(const Sound& played, Sound heard, std::size_t takenAtOnce = 882, std::size_t givenAtOnce = 882)
{
    EchoCanceller canceller;
    std::size_t taken = 0;
    for (std::size_t given = 0; given < heard.size(); given += givenAtOnce) {
        // What is played must be known before its echo arrives, so it is fed until it is ahead of
        // the block to be cleaned. With 1001 and 333 samples at a time, one block of it lasts for
        // three of the microphone's.
        for (; taken <= given + givenAtOnce && taken < played.size(); taken += takenAtOnce) {
            Sound both;
            for (std::size_t i = taken; i < std::min(taken + takenAtOnce, played.size()); ++i)
                both.insert(both.end(), SoundTrack::channels, played[i]);
            canceller.hearPlayed(both);
        }
        // Works in place on the copy that is returned; the last block may be shorter.
        canceller.clean(std::span(heard).subspan(given, std::min(givenAtOnce, heard.size() - given)));
    }
    return heard;
}

double decibels(const Sound& sound, std::size_t from, std::size_t to)
{
    return testing::decibels(std::span(sound).subspan(from * second, (to - from) * second));
}

TEST(EchoCanceller, takesOutWhatTheRoomSendsBack)
{
    const struct {
        const char* room;
        std::size_t takenAtOnce, givenAtOnce;
    } cases[] = {
        {"volume=0.5,adelay=180,aecho=0.8:0.8:7|19|43:0.4|0.3|0.2", 882, 882},
        {"volume=0.1,adelay=60,asetrate=44096,aresample=44100", 1001, 333},  // the clocks are 90 ppm apart
        {"volume=0.5,adelay=600,asetrate=44102,aresample=44100", 441, 4410},
    };
    const Sound played = present();
    for (const auto& [room, takenAtOnce, givenAtOnce] : cases) {
        const Sound heard = present(room);
        const Sound left = clean(played, heard, takenAtOnce, givenAtOnce);
        // The first four seconds aren't judged, as the canceller has to find the delay first.
        // After that, 25 dB less means about an eighteenth of the amplitude.
        for (std::size_t from = 4; from < 12; from += 2)
            EXPECT_LT(decibels(left, from, from + 2), decibels(heard, from, from + 2) - 25) << room;
    }
}

TEST(EchoCanceller, findsTheEchoAgainAfterAMicrophoneStumbled)
{
    Sound heard = present("adelay=180");
    const auto lost = heard.begin() + 5 * second;
    // With a tenth of a second missing, what follows comes earlier: the echo's delay drops from
    // 180 to 80 ms in mid-stream. It has until second 9 to be found again.
    heard.erase(lost, lost + second / 10);
    EXPECT_LT(decibels(clean(present(), heard), 9, 11), decibels(heard, 9, 11) - 25);
}

TEST(EchoCanceller, leavesTheOwnVoice)
{
    const Sound voice = testing::say(
        "Thank you. I have a question about the second page. How do you explain the drop in June? "
        "We have seen the same in our own shop, and nobody knows why it was so.",
        "rms", "adelay=3000");
    const Sound played = present();
    Sound both = voice;
    std::ranges::transform(both, present("volume=0.3,adelay=180"), both.begin(), std::plus());
    // How much quieter the result is than the voice alone. It starts at second 4, as the voice is
    // delayed by three seconds.
    const auto lost = [&](const Sound& left) { return decibels(voice, 4, 12) - decibels(left, 4, 12); };
    EXPECT_LT(lost(clean({}, voice)), 2) << "while nothing is played";
    EXPECT_LT(lost(clean(played, voice)), 3) << "with a headset";
    EXPECT_LT(lost(clean(played, both)), 9) << "over an echo";
}

}  // namespace
}  // namespace aulivo
