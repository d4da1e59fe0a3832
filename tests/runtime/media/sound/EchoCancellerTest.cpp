/*
 * Simulates a loudspeaker and a microphone in memory, to measure how much echo the canceller
 * removes and how much of a voice it spares. `clean` runs both streams through a fresh canceller
 * in lumps, as sound cards would. Then `decibels` compares levels over whole seconds, while
 * `clarity` compares how the loudness of single pitches moves, with the help of `loudness` and
 * `correlation`. No measurement begins before the fourth second, which leaves the canceller time
 * to adapt.
 */
#include "runtime/media/sound/EchoCanceller.h"

#include <gtest/gtest.h>

#include <cmath>
#include <numbers>
#include <numeric>

#include "runtime/media/sound/SoundTrack.h"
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
        // The canceller must know what is played before it gets the echo of it, so this runs ahead
        // until `taken` is past the end of the next heard block, or nothing more is played. With
        // lumps of 441 and 4410, the first round feeds eleven lumps, 4851 samples.
        for (; taken <= given + givenAtOnce && taken < played.size(); taken += takenAtOnce) {
            Sound both;
            for (std::size_t i = taken; i < std::min(taken + takenAtOnce, played.size()); ++i)
                both.insert(both.end(), SoundTrack::channels, played[i]);
            canceller.hearPlayed(both);
        }
        canceller.clean(std::span(heard).subspan(given, std::min(givenAtOnce, heard.size() - given)));
    }
    return heard;
}

double decibels(const Sound& sound, std::size_t from, std::size_t to)
{
    // Both limits are in seconds, and the sound must last until `to`.
    return testing::decibels(std::span(sound).subspan(from * second, (to - from) * second));
}

constexpr std::size_t syllablePart = second / 50;

/// Of each part, in the octave around a pitch.
std::vector<double> loudness(const Sound& sound, double pitch)
{
    const double angle = 2 * std::numbers::pi * pitch / second;
    // For a band-pass of second order whose quality is the square root of 2, which makes it an
    // octave wide. Its gain is 1 at the pitch itself and 0 for a constant offset.
    const double width = std::sin(angle) * std::numbers::sqrt2 / 4;
    std::vector<double> parts(sound.size() / syllablePart + 1);
    double last = 0;
    double lastButOne = 0;
    for (std::size_t i = 2; i < sound.size(); ++i) {
        const double now =
            (width * (sound[i] - sound[i - 2]) + 2 * std::cos(angle) * last - (1 - width) * lastButOne) / (1 + width);
        lastButOne = std::exchange(last, now);
        parts[i / syllablePart] += now * now;
    }
    std::ranges::transform(parts, parts.begin(), [](double power) { return std::sqrt(power); });
    return parts;
}

double correlation(std::span<const double> one, std::span<const double> other)
{
    // Not divided by the count: the factor would cancel out in the quotient below.
    const auto covariance = [](std::span<const double> a, std::span<const double> b) {
        const auto count = static_cast<double>(a.size());
        return std::inner_product(a.begin(), a.end(), b.begin(), 0.0) -
               std::reduce(a.begin(), a.end()) * std::reduce(b.begin(), b.end()) / count;
    };
    // The small addend makes silence count as 0 instead of dividing zero by zero.
    return covariance(one, other) / std::sqrt(covariance(one, one) * covariance(other, other) + 1e-12);
}

/// Words are understood by how loud each pitch is from one moment to the next: 1 where that is as it was, however soft
/// the whole has become.
double clarity(const Sound& voice, const Sound& left)
{
    constexpr std::size_t word = 20;
    constexpr std::size_t late = 1;  // is what the canceller leaves
    double sum = 0;
    int count = 0;
    for (const double pitch : {250, 500, 1000, 2000, 4000}) {
        const auto said = loudness(voice, pitch);
        const auto kept = loudness(left, pitch);
        // Words of 0.4 s begin at the parts 200, 220 and so on up to 540: 18 for each of five
        // pitches, 90 in all. The last one reads part 560 of `kept`, so both sounds must last a
        // little over 11.2 s.
        for (std::size_t i = 4 * second / syllablePart; i < 11 * second / syllablePart; i += word, ++count)
            sum += correlation(std::span(said).subspan(i, word), std::span(kept).subspan(i + late, word));
    }
    return sum / count;
}

TEST(EchoCanceller, takesOutWhatTheRoomSendsBack)
{
    // In the second case the echo falls behind by 4 samples a second, 48 in twelve seconds; in the
    // third it gains 2 a second. A delay that is found once and then kept would not do.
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
        for (std::size_t from = 4; from < 12; from += 2)
            EXPECT_LT(decibels(left, from, from + 2), decibels(heard, from, from + 2) - 25) << room;
    }
}

TEST(EchoCanceller, findsTheEchoAgainAfterAMicrophoneStumbled)
{
    Sound heard = present("adelay=180");
    // From here on all is heard a tenth of a second earlier, so the echo's delay drops from 180 to
    // 80 ms at once.
    const auto lost = heard.begin() + 5 * second;
    heard.erase(lost, lost + second / 10);
    EXPECT_LT(decibels(clean(present(), heard), 9, 11), decibels(heard, 9, 11) - 25);
}

TEST(EchoCanceller, leavesTheOwnVoice)
{
    const Sound voice = testing::say(
        "Thank you. I have a question about the second page. How do you explain the drop in June? "
        "We have seen the same in our own shop, and nobody knows why it was so.",
        "awb", "adelay=3000");
    const Sound played = present();
    Sound both = voice;
    std::ranges::transform(both, present("volume=0.3,adelay=180"), both.begin(), std::plus());
    // Positive where the voice became softer. An echo left over would add to the level and hide a
    // loss, which is why `clarity` is asked as well.
    const auto lost = [&](const Sound& left) { return decibels(voice, 4, 12) - decibels(left, 4, 12); };
    EXPECT_LT(lost(clean({}, voice)), 2) << "while nothing is played";
    EXPECT_LT(lost(clean(played, voice)), 3) << "with a headset";
    const Sound overEcho = clean(played, both);
    EXPECT_LT(lost(overEcho), 6) << "over an echo";
    EXPECT_GT(clarity(voice, overEcho), 0.88) << "over an echo";
}

}  // namespace
}  // namespace aulivo
