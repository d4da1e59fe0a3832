/*
 * Writes the time into the media itself: into the level of the samples and into the brightness of
 * two squares in each picture. `soundFrom` and `pictures` make the messages, and the two
 * `momentOf` read the time back from what was decoded. Both directions share the constants below,
 * so they can only be changed together.
 */
#include "ClockMedia.h"

#include <algorithm>
#include <cmath>

#include "runtime/media/codecs/MediaTag.h"
#include "runtime/media/codecs/VideoEncoder.h"
#include "runtime/media/sound/SoundTrack.h"

namespace aulivo::testing {
namespace {

constexpr int loudness = 8;  // between one step and the next
constexpr int darkest = 20;
constexpr int brightness = 4;  // likewise
constexpr int shades = 50;
constexpr int side = 32;

}  // namespace

RtmpMessage clockMedia::soundFrom(int ms, int lengthMs)
{
    QByteArray samples;
    for (int at = ms; at < ms + lengthMs; at += soundStepMs) {
        // Step 0 gets level 8 and not 0, which would be silence. The last step, 3999, gets 32000
        // and still fits into 16 bits.
        const int step = at % longestMs / soundStepMs;
        const auto level = static_cast<std::int16_t>((step + 1) * loudness);
        for (int i = 0; i < SoundTrack::sampleRate * soundStepMs / 1000 * SoundTrack::channels; ++i)
            samples.append(reinterpret_cast<const char*>(&level), sizeof level);
    }
    AudioTag tag{.codec = AudioTag::Codec::PcmLittleEndian, .sampleRate = SoundTrack::sampleRate, .isStereo = true};
    tag.data = samples;
    return {RtmpMessage::Type::Audio, 0, static_cast<std::uint32_t>(ms), tag.toBody()};
}

std::vector<RtmpMessage> clockMedia::pictures(int lengthMs, int keyFrameInterval,
                                              const std::function<bool(int ms)>& moves)
{
    VideoEncoder encoder;
    const VideoEncoding encoding{.framesPerSecond = 25, .quality = 100, .keyFrameInterval = keyFrameInterval};
    std::vector<RtmpMessage> messages;
    for (int ms = 0; ms < lengthMs; ms += pictureStepMs) {
        // A moment left out sends nothing, but the pictures after it keep their own time.
        if (!moves(ms))
            continue;
        auto frame = ffmpeg::makeFrame();
        frame->format = AV_PIX_FMT_YUV420P;
        frame->width = 2 * side;
        frame->height = side;
        // Allocates the planes, for which format and size must be set before.
        av_frame_get_buffer(frame.get(), 0);
        // The left square counts single steps, the right one fifties: 4040 ms is step 101, so the
        // shades are 1 and 2, drawn as 24 and 28.
        const int step = ms / pictureStepMs;
        for (int y = 0; y < side; ++y) {
            auto* line = frame->data[0] + y * frame->linesize[0];
            std::fill_n(line, side, darkest + step % shades * brightness);
            std::fill_n(line + side, side, darkest + step / shades % shades * brightness);
        }
        for (const int plane : {1, 2})
            std::fill_n(frame->data[plane], frame->linesize[plane] * side / 2, 128);
        std::ranges::move(encoder.encode(VideoPicture(std::move(frame)), encoding, static_cast<std::uint32_t>(ms)),
                          std::back_inserter(messages));
    }
    return messages;
}

std::optional<int> clockMedia::momentOf(float sample)
{
    // A sample of 24 / 32768 gives 24 / 8 - 1 = 2, so 20 ms. Silence, and levels between the steps
    // as mixing may produce them, tell no moment.
    const auto level = static_cast<int>(std::lround(sample * 32768));
    return level > 0 && level % loudness == 0 ? std::optional((level / loudness - 1) * soundStepMs) : std::nullopt;
}

int clockMedia::momentOf(const VideoPicture& picture)
{
    const auto& frame = picture.frame();
    const auto* middle = frame.data[0] + side / 2 * frame.linesize[0];
    // Adding half a step before dividing forgives small errors of the codec: 22 to 25 are all read
    // as shade 1. The samples come from the middle of each square, away from the edges.
    const auto shade = [&](int x) { return (middle[x] - darkest + brightness / 2) / brightness; };
    return (shade(side / 2) + shade(side + side / 2) * shades) * pictureStepMs;
}

}  // namespace aulivo::testing
