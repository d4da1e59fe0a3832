/*
 * Has ffmpeg speak a text and returns the raw samples from its output, and measures the mean power
 * of such samples in decibels.
 */
#include "speech.h"

#include <gtest/gtest.h>

#include <cmath>
#include <cstring>
#include <numeric>

#include "support/Program.h"

namespace aulivo::testing {

Sound say(const QString& words, const QString& voice, const QString& filters)
{
    // The words stand between single quotes, so they must not contain one. The padding with
    // silence lets short texts fill the twelve seconds too.
    const auto speech = u"flite=voice=%1:text='%2',aresample=44100,%3,apad"_s.arg(voice, words, filters);
    Program ffmpeg("ffmpeg", {"-loglevel", "fatal", "-nostdin", "-f", "lavfi", "-i", speech, "-t", "12",  //
                              "-f", "f32le", "-"});
    EXPECT_TRUE(ffmpeg.succeeds()) << ffmpeg.output().constData();
    Sound sound(static_cast<std::size_t>(ffmpeg.output().size()) / sizeof(float));
    std::memcpy(sound.data(), ffmpeg.output().constData(), sound.size() * sizeof(float));
    return sound;
}

Sound present(const QString& filters)
{
    return say(
        "Good morning, and welcome to our seminar. This first page shows how many people have come to us since "
        "the spring. As you can see, the north has done better than the south, and there are two reasons for "
        "that. Let us look at each of them in turn, and then talk about what follows.",
        "slt", filters);
}

double decibels(std::span<const float> sound)
{
    const double power = std::inner_product(sound.begin(), sound.end(), sound.begin(), 0.0);
    // The small addend keeps silence at -120 instead of minus infinity. An empty span would divide
    // zero by zero.
    return 10 * std::log10(power / static_cast<double>(sound.size()) + 1e-12);
}

}  // namespace aulivo::testing
