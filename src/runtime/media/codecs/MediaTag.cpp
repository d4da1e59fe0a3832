/*
 * Translates between the bodies of audio and video messages, laid out as in FLV, and tags that
 * name their parts. parse() reads the leading bytes and leaves `data` as a view into the body,
 * which therefore has to outlive the tag. toBody() goes the other way and copies everything into a
 * new array.
 */
#include "runtime/media/codecs/MediaTag.h"

#include <algorithm>
#include <array>

namespace aulivo {
namespace {

enum FrameType { KeyFrame = 1, InterFrame = 2, GeneratedKeyFrame = 4, Command = 5 };

// The two rate bits of an audio message are an index into this, so the order matters.
constexpr std::array sampleRates = {5512, 11025, 22050, 44100};

// For these codecs the code settles the rate, whatever the flags say.
int fixedSampleRate(AudioTag::Codec codec, int flagged)
{
    using enum AudioTag::Codec;
    switch (codec) {
    case Nellymoser16:
    case Speex: return 16000;
    case Nellymoser8:
    case ALaw:
    case MuLaw:
    case Mp3At8: return 8000;
    default: return flagged;
    }
}

}  // namespace

std::optional<VideoTag> VideoTag::parse(const QByteArray& body)
{
    // An empty body gives no tag either; StreamDecoder relies on that to mark the end of a stream.
    if (body.size() < 2)
        return {};
    const auto first = static_cast<std::uint8_t>(body[0]);
    const int frameType = first >> 4;
    if (frameType == Command)
        return {};
    VideoTag tag;
    tag.codec = static_cast<Codec>(first & 0x0f);
    tag.isKeyFrame = frameType == KeyFrame || frameType == GeneratedKeyFrame;
    tag.data = QByteArrayView(body).sliced(1);
    if (tag.codec != Codec::H264)
        return tag;

    // By way of an unsigned byte, as a plain char may be signed and 0xff would fill the upper bits
    // too.
    const auto byte = [&](int index) { return static_cast<std::uint32_t>(static_cast<std::uint8_t>(body[index])); };
    if (body.size() < 5 || byte(1) > static_cast<std::uint32_t>(Content::End))
        return {};
    tag.content = static_cast<Content>(byte(1));
    // The three bytes go to the top of the number, so that shifting back extends their sign: ff ff
    // fe becomes fffffe00 and then -2.
    tag.compositionMs =
        static_cast<std::int32_t>(byte(2) << 24 | byte(3) << 16 | byte(4) << 8) >> 8;  // signed, 24 bits
    tag.data = QByteArrayView(body).sliced(5);
    return tag;
}

QByteArray VideoTag::toBody() const
{
    QByteArray body;
    body.reserve(5 + data.size());
    // A key picture in H264 starts with 0x17. Generated key frames are written as ordinary ones.
    body += static_cast<char>((isKeyFrame ? KeyFrame : InterFrame) << 4 | static_cast<int>(codec));
    if (codec == Codec::H264) {
        body += static_cast<char>(content);
        for (const int shift : {16, 8, 0})
            body += static_cast<char>(compositionMs >> shift);
    }
    return body.append(data);
}

std::optional<AudioTag> AudioTag::parse(const QByteArray& body)
{
    if (body.size() < 2)
        return {};
    const auto first = static_cast<std::uint8_t>(body[0]);
    AudioTag tag;
    tag.codec = static_cast<Codec>(first >> 4);
    // A first byte of 0x2f reads as codec 2, rate index 3 for 44100 Hz, 16 bits and stereo.
    tag.sampleRate = fixedSampleRate(tag.codec, sampleRates[(first >> 2) & 3]);
    tag.has16Bits = first & 2;
    tag.isStereo = first & 1;
    tag.data = QByteArrayView(body).sliced(1);
    if (tag.codec == Codec::Aac) {
        // AAC has a second byte, 0 for a header; the size test above guarantees that it is there.
        tag.isHeader = body[1] == 0;
        tag.data = tag.data.sliced(1);
    }
    return tag;
}

QByteArray AudioTag::toBody() const
{
    const auto rate = std::ranges::find(sampleRates, sampleRate);
    // Rates outside the table, such as 8000 and 16000, are written as index 0; for codecs with a
    // fixed rate the reader does not look at it.
    const auto rateIndex = rate == sampleRates.end() ? 0 : rate - sampleRates.begin();
    QByteArray body;
    body.reserve(2 + data.size());
    body += static_cast<char>(static_cast<int>(codec) << 4 | rateIndex << 2 | has16Bits << 1 | isStereo);
    if (codec == Codec::Aac)
        body += isHeader ? '\0' : '\1';
    return body.append(data);
}

bool AudioTag::hasFormatOf(const AudioTag& other) const
{
    // Whether it is a header does not count here: AudioDecoder compares headers itself.
    return codec == other.codec && sampleRate == other.sampleRate && has16Bits == other.has16Bits &&
           isStereo == other.isStereo;
}

}  // namespace aulivo
