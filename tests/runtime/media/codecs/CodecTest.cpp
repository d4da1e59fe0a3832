/*
 * Sends sound and pictures through encoders, messages and decoders, and checks what comes out by
 * length, pitch and colour, since most codecs change the exact values. Messages come from
 * generated test media or from the encoders; one helper parses them into tags and collects
 * everything decoded. Further tests feed damaged or oversized input, which should cost pictures or
 * sound but not end in an exception. The last ones write and read FLV files, including one that is
 * cut off.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <QBuffer>
#include <cmath>
#include <cstring>
#include <numbers>

#include "runtime/media/FlvWriter.h"
#include "runtime/media/capture/CaptureDevices.h"
#include "runtime/media/codecs/AudioDecoder.h"
#include "runtime/media/codecs/AudioEncoder.h"
#include "runtime/media/codecs/VideoDecoder.h"
#include "runtime/media/codecs/VideoEncoder.h"
#include "runtime/media/pictures/PictureConverter.h"
#include "runtime/media/sound/SoundTrack.h"
#include "runtime/media/testMedia.h"
#include "runtime/object/Error.h"
#include "service/media/FlvReader.h"

namespace aulivo {
namespace {

using service::FlvReader;
using testing::FlvWriter;
using testing::testMedia;

// The samples of the channels alternate, SoundTrack::channels of them for each moment.
struct Decoded {
    std::vector<VideoDecoder::Picture> pictures;
    std::vector<float> samples;
};

// Decodes a whole recording in order with fresh decoders, so nothing carries over between calls.
// Messages whose body can't be parsed as a tag are skipped.
Decoded decodeAll(const std::vector<RtmpMessage>& messages)
{
    Decoded decoded;
    VideoDecoder video;
    AudioDecoder audio;
    const auto append = [](auto& all, auto&& more) { all.insert(all.end(), more.begin(), more.end()); };
    for (const RtmpMessage& message : messages) {
        if (message.type == RtmpMessage::Type::Video) {
            if (const auto tag = VideoTag::parse(message.body))
                append(decoded.pictures, video.decode(*tag, message.timestamp));
        } else if (message.type == RtmpMessage::Type::Audio) {
            if (const auto tag = AudioTag::parse(message.body))
                append(decoded.samples, audio.decode(*tag));
        }
    }
    // A decoder may hold pictures back until it knows their order; without this call the last ones
    // would be missing.
    append(decoded.pictures, video.finish());
    return decoded;
}

/// How often the first channel of the middle second crosses zero upward.
int frequencyOf(const std::vector<float>& samples)
{
    int crossings = 0;
    // Skip the first half second, where a codec may still be settling in. The window is one second
    // long, so the count is the frequency in hertz. With less than half a second of samples the
    // loop doesn't run and the result is 0.
    const std::size_t begin = SoundTrack::sampleRate / 2 * SoundTrack::channels;
    const std::size_t end = std::min(samples.size(), begin + SoundTrack::sampleRate * SoundTrack::channels);
    for (std::size_t i = begin; i + SoundTrack::channels < end; i += SoundTrack::channels)
        crossings += samples[i] < 0 && samples[i + SoundTrack::channels] >= 0;
    return crossings;
}

TEST(Decoders, knowTheCodecsOfRecordings)
{
    struct Case {
        const char* video;
        const char* audio;
        int sampleRate;
    };
    const Case cases[] = {
        {"libx264", "aac", 44100},        {"flv", "libmp3lame", 22050}, {"flashsv", "adpcm_swf", 11025},
        {"flashsv2", "pcm_s16le", 44100}, {"flv", "libspeex", 16000},   {"flv", "nellymoser", 22050},
        {"flv", "nellymoser", 8000},      {"flv", "pcm_alaw", 8000},    {"flv", "pcm_mulaw", 8000},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(std::string(c.video) + " " + c.audio);
        // Compares the text; two plain C strings would be compared by address. B-frames, up to two
        // in a row here, are sent in another order than they are shown.
        const bool reorders = c.video == std::string("libx264");
        const Decoded decoded =
            decodeAll(testMedia(c.video, c.audio, c.sampleRate, reorders ? QStringList{"-bf", "2"} : QStringList()));
        ASSERT_EQ(decoded.pictures.size(), 50U);
        // Fifty pictures, 40 ms apart, have 49 gaps between them: 1960 ms.
        EXPECT_NEAR(decoded.pictures.back().positionMs - decoded.pictures.front().positionMs, 1960, 1);
        // Dividing by channels and rate gives seconds. The tolerance leaves room for codecs that
        // delay the sound or fill up their last frame.
        EXPECT_NEAR(static_cast<double>(decoded.samples.size()) / SoundTrack::channels / SoundTrack::sampleRate, 2,
                    0.3);
        EXPECT_NEAR(frequencyOf(decoded.samples), 440, 25);
        for (const auto& shown : {decoded.pictures.front(), decoded.pictures.back()}) {
            const QImage image = PictureConverter().toImage(*shown.picture);
            EXPECT_EQ(image.size(), QSize(160, 120));
            EXPECT_GT(qRed(image.pixel(10, 60)), 200);  // the picture's red bar
            EXPECT_LT(qGreen(image.pixel(10, 60)), 60);
        }
    }
}

TEST(Decoders, readAllFramesOfSpeexHoweverManyAMessageHolds)
{
    // Two seconds of a 440 Hz tone in one channel, at the rate of the capture devices.
    std::vector<float> tone(2 * CaptureDevices::sampleRate);
    for (std::size_t i = 0; i < tone.size(); ++i)
        tone[i] =
            0.5F * std::sin(static_cast<float>(i) * 440 * 2 * std::numbers::pi_v<float> / CaptureDevices::sampleRate);
    const auto heard = [&](int framesPerPacket) {
        const AudioEncoding encoding{.isSpeex = true, .sampleRate = 16000, .framesPerPacket = framesPerPacket};
        return decodeAll(AudioEncoder().encode(tone, encoding, 2000)).samples;
    };
    const auto oneByOne = heard(1);
    EXPECT_NEAR(frequencyOf(oneByOne), 440, 5);
    for (const int framesPerPacket : {2, 5, 8}) {
        const auto together = heard(framesPerPacket);
        // The end of the tone may not fill a message. With 8 frames of 20 ms each, less than 160
        // ms can be missing, which is 8 percent of two seconds.
        EXPECT_GT(together.size(), oneByOne.size() * 9 / 10);
        // The grouping must not change the sound itself, so the common part is compared sample by
        // sample.
        EXPECT_TRUE(std::ranges::equal(together, std::span(oneByOne).first(std::min(together.size(), oneByOne.size()))))
            << framesPerPacket;
    }
}

TEST(Decoders, surviveBrokenMessages)
{
    for (auto messages : {testMedia("libx264", "aac"), testMedia("flv", "libmp3lame")}) {
        for (std::size_t i = 0; i < messages.size(); ++i) {
            QByteArray& body = messages[i].body;
            // Of three messages one stays whole, one is cut to 1, 4 or 7 bytes, and one has the
            // byte in its middle inverted. Later messages thus reach decoders that have already
            // seen broken ones.
            if (i % 3 == 1)
                body.truncate(static_cast<qsizetype>(i) % 9);
            else if (i % 3 == 2)
                body[body.size() / 2] = static_cast<char>(~body[body.size() / 2]);
        }
        EXPECT_LT(decodeAll(messages).pictures.size(), 51U);
    }
}

TEST(Decoders, makeNoHoursOfSoundOfABrokenMessage)
{
    // Speex frames can be very short, so a decoder that reads on as long as there are bits could
    // turn these bytes into a huge amount of sound.
    const QByteArray zeros(200'000, '\0');
    const auto heard = AudioDecoder().decode({.codec = AudioTag::Codec::Speex, .sampleRate = 16000, .data = zeros});
    EXPECT_LT(heard.size() / SoundTrack::channels / SoundTrack::sampleRate, 100U);
}

TEST(Decoders, refusePicturesBeyondAllScreens)
{
    struct Case {
        QSize size;
        std::size_t pictures;
    };
    // The first has about 8.3 million pixels, the second about 16.8 million. The encoder takes
    // both; the larger one must yield no picture when decoded, and no exception.
    for (const Case& c : {Case{{3840, 2160}, 1}, Case{{8192, 2048}, 0}}) {
        auto frame = ffmpeg::makeFrame();
        frame->width = c.size.width();
        frame->height = c.size.height();
        frame->format = AV_PIX_FMT_YUV420P;
        ASSERT_EQ(av_frame_get_buffer(frame.get(), 0), 0);
        // The frame has a fixed array of buffers, and the unused entries are null. Filling the
        // others gives an even grey instead of undefined bytes.
        for (const AVBufferRef* buffer : frame->buf) {
            if (buffer)
                std::memset(buffer->data, 128, buffer->size);
        }
        EXPECT_EQ(decodeAll(VideoEncoder().encode(VideoPicture(std::move(frame)), {}, 0)).pictures.size(), c.pictures);
    }
}

TEST(AudioEncoder, keepsTheOrderOfTimeWhenSoundComesInBursts)
{
    AudioEncoder encoder;
    const std::vector<float> tenthOfASecond(4410);
    std::uint32_t last = 0;
    // 300 ms of sound arrive within 2 ms. Timestamps counted back from each arrival would overlap
    // and run backwards.
    for (const std::uint32_t timestamp : {200, 201, 202}) {
        for (const RtmpMessage& message : encoder.encode(tenthOfASecond, {}, timestamp)) {
            EXPECT_GE(message.timestamp, last);
            last = message.timestamp;
        }
    }
    // Fails if the encoder gave no messages, in which case the loop above would have checked
    // nothing.
    EXPECT_GT(last, 100U);
}

TEST(VideoEncoder, refusesPicturesWithoutSize)
{
    EXPECT_THROW((void)VideoEncoder().encode(VideoPicture(ffmpeg::makeFrame()), {}, 0), Error);
}

TEST(Flv, writesFilesThatOthersRead)
{
    auto messages = testMedia("flv", "libmp3lame");
    // 0x1000000 ms are 16,777.216 seconds. An FLV tag keeps the bits above 24 in a byte of their
    // own; if that were lost, the start would be read as about 0.
    for (RtmpMessage& message : messages)
        message.timestamp += 0x1'000'000;  // beyond 24 bits
    const std::string found = testing::probe(messages, "stream=codec_name,start_time,nb_read_frames");
    EXPECT_THAT(found, ::testing::HasSubstr("flv1,16777.2"));
    EXPECT_THAT(found, ::testing::HasSubstr(",50\n"));
}

TEST(Flv, endsWhereAFileWasCutOff)
{
    QByteArray bytes;
    QBuffer file(&bytes);
    file.open(QBuffer::ReadWrite);
    FlvWriter writer(file);
    for (const char* body : {"first", "second"})
        writer.write({RtmpMessage::Type::Video, 0, 7, body});
    // An FLV tag is followed by its size in 4 bytes, so this removes that and the last 2 bytes of
    // "second". The reader should return the first message and then report the end instead of half
    // a body.
    bytes.chop(6);
    file.seek(0);
    FlvReader reader(file);
    const auto first = reader.next();
    ASSERT_TRUE(first);
    EXPECT_EQ(first->body, "first");
    EXPECT_EQ(first->timestamp, 7U);
    EXPECT_FALSE(reader.next());

    QBuffer other;
    other.setData("<html>");
    other.open(QBuffer::ReadOnly);
    EXPECT_THROW(FlvReader{other}, Error);
}

}  // namespace
}  // namespace aulivo
