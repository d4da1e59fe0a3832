#include "runtime/media/EchoCanceller.h"

#include <gtest/gtest.h>

#include <cmath>
#include <cstring>
#include <numeric>

#include "runtime/media/SoundTrack.h"
#include "support/Program.h"

namespace aulivo {
namespace {

using Sound = std::vector<float>;

constexpr std::size_t second = SoundTrack::sampleRate;

/// Twelve seconds of speech, changed by filters of ffmpeg's.
Sound say(const QString& words, const QString& voice, const QString& filters = "anull")
{
    const auto speech = u"flite=voice=%1:text='%2',aresample=44100,%3,apad"_s.arg(voice, words, filters);
    testing::Program ffmpeg("ffmpeg", {"-loglevel", "fatal", "-nostdin", "-f", "lavfi", "-i", speech, "-t", "12",  //
                                       "-f", "f32le", "-"});
    EXPECT_TRUE(ffmpeg.succeeds());
    Sound sound(static_cast<std::size_t>(ffmpeg.output().size()) / sizeof(float));
    std::memcpy(sound.data(), ffmpeg.output().constData(), sound.size() * sizeof(float));
    return sound;
}

Sound present(const QString& filters = "anull")
{
    return say(
        "Good morning, and welcome to our seminar. This first page shows how many people have come to us since "
        "the spring. As you can see, the north has done better than the south, and there are two reasons for "
        "that. Let us look at each of them in turn, and then talk about what follows.",
        "slt", filters);
}

double decibels(const Sound& sound, std::size_t from, std::size_t to)
{
    const auto begin = sound.begin() + static_cast<std::ptrdiff_t>(from);
    const auto end = sound.begin() + static_cast<std::ptrdiff_t>(to);
    return 10 * std::log10(std::inner_product(begin, end, begin, 1e-9) / static_cast<double>(to - from));
}

Sound mix(Sound sound, const Sound& other)
{
    std::ranges::transform(sound, other, sound.begin(), std::plus());
    return sound;
}

/// What the canceller leaves, where sound cards take and give so many samples at a time.
Sound clean(const Sound& played, Sound heard, std::size_t takenAtOnce = 882, std::size_t givenAtOnce = 882)
{
    EchoCanceller canceller;
    std::size_t taken = 0;
    for (std::size_t given = 0; given < heard.size(); given += givenAtOnce) {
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
        for (std::size_t from = 4 * second; from < 12 * second; from += 2 * second)
            EXPECT_LT(decibels(left, from, from + 2 * second), decibels(heard, from, from + 2 * second) - 25) << room;
    }
}

TEST(EchoCanceller, findsTheEchoAgainAfterAMicrophoneStumbled)
{
    Sound heard = present("adelay=180");
    const auto lost = heard.begin() + 5 * second;
    heard.erase(lost, lost + second / 10);
    const Sound left = clean(present(), heard);
    EXPECT_LT(decibels(left, 9 * second, 11 * second), decibels(heard, 9 * second, 11 * second) - 25);
}

TEST(EchoCanceller, leavesTheOwnVoice)
{
    const Sound voice =
        say("Thank you. I have a question about the second page. How do you explain the drop in June? "
            "We have seen the same in our own shop, and nobody knows why it was so.",
            "rms", "adelay=3000");
    const Sound played = present();
    const auto lost = [&](const Sound& left) {
        return decibels(voice, 4 * second, 12 * second) - decibels(left, 4 * second, 12 * second);
    };
    EXPECT_LT(lost(clean({}, voice)), 2) << "while nothing is played";
    EXPECT_LT(lost(clean(played, voice)), 3) << "with a headset";
    EXPECT_LT(lost(clean(played, mix(voice, present("volume=0.3,adelay=180")))), 9) << "over an echo";
}

}  // namespace
}  // namespace aulivo
