/*
 * Feeds video messages to an FFmpeg decoder and gathers the pictures that come out. A message with
 * another codec or header first drains the present decoder through finish(), then opens a new one.
 * Opening and flushing both make decode() skip messages up to the next key frame. Positions travel
 * in milliseconds through the packet's timestamps and come back with the frames.
 */
#include "runtime/media/codecs/VideoDecoder.h"

#include "runtime/value/limits.h"

namespace aulivo {
namespace {

AVCodecID codecId(VideoTag::Codec codec)
{
    using enum VideoTag::Codec;
    switch (codec) {
    case H263: return AV_CODEC_ID_FLV1;
    case Screen: return AV_CODEC_ID_FLASHSV;
    case Vp6: return AV_CODEC_ID_VP6F;
    case Vp6Alpha: return AV_CODEC_ID_VP6A;
    case Screen2: return AV_CODEC_ID_FLASHSV2;
    case H264: return AV_CODEC_ID_H264;
    }
    return AV_CODEC_ID_NONE;
}

bool isVp6(VideoTag::Codec codec)
{
    return codec == VideoTag::Codec::Vp6 || codec == VideoTag::Codec::Vp6Alpha;
}

/// In this codec each message begins with a byte of its own that says how the picture is to be cut.
constexpr int vp6HeaderSize = 1;

}  // namespace

std::vector<VideoDecoder::Picture> VideoDecoder::decode(const VideoTag& tag, double positionMs)
{
    std::vector<Picture> pictures;
    if (tag.content == VideoTag::Content::End || tag.data.isEmpty())
        return pictures;

    const bool isHeader = tag.content == VideoTag::Content::Header;
    // A header message brings its data, VP6 the first byte of each message; for other messages the
    // kept header is compared with itself, so that only a change of codec reopens.
    const auto header = isHeader           ? tag.data
                        : isVp6(tag.codec) ? tag.data.first(vp6HeaderSize)
                                           : QByteArrayView(_header);
    if (_codecOfTags != tag.codec || header != _header) {
        // Must come before open(), which replaces the codec and with it the pictures still held
        // back.
        pictures = finish();
        _header = header.toByteArray();
        open(tag);
    }
    if (isHeader || !_codec || (_waitsForKeyFrame && !tag.isKeyFrame))
        return pictures;

    _waitsForKeyFrame = false;
    const auto data = isVp6(tag.codec) ? tag.data.sliced(vp6HeaderSize) : tag.data;
    _packet->data = const_cast<std::uint8_t*>(reinterpret_cast<const std::uint8_t*>(data.data()));  // only read
    _packet->size = static_cast<int>(data.size());
    // The picture is shown at its position plus the composition offset: decoded at 1000 with an
    // offset of 80, it is shown at 1080.
    _packet->pts = static_cast<std::int64_t>(positionMs) + tag.compositionMs;
    _packet->dts = static_cast<std::int64_t>(positionMs);
    _packet->flags = tag.isKeyFrame ? AV_PKT_FLAG_KEY : 0;
    avcodec_send_packet(_codec.get(), _packet.get());
    collect(pictures);
    return pictures;
}

std::vector<VideoDecoder::Picture> VideoDecoder::finish()
{
    std::vector<Picture> pictures;
    if (_codec) {
        // A null packet tells the codec to give out what it holds. After that it takes no more
        // packets until its buffers are flushed, hence the flush() below.
        avcodec_send_packet(_codec.get(), nullptr);
        collect(pictures);
    }
    flush();
    return pictures;
}

void VideoDecoder::flush()
{
    if (_codec)
        avcodec_flush_buffers(_codec.get());
    _waitsForKeyFrame = true;
}

void VideoDecoder::open(const VideoTag& tag)
{
    _codecOfTags = tag.codec;
    _waitsForKeyFrame = true;
    _codec = ffmpeg::openDecoder(codecId(tag.codec), _header, [](AVCodecContext& codec) {
        codec.thread_count = 1;  // one picture at a time costs the least in all and comes out the soonest
        codec.pkt_timebase = {1, 1000};
        codec.max_pixels = limits::videoPixels;
    });
}

void VideoDecoder::collect(std::vector<Picture>& pictures)
{
    for (;;) {
        auto frame = ffmpeg::makeFrame();
        // Negative also when the codec merely wants more input, which is the usual way out of this
        // loop.
        if (avcodec_receive_frame(_codec.get(), frame.get()) < 0)
            return;
        const auto position = static_cast<double>(frame->best_effort_timestamp);
        pictures.push_back({position, std::make_shared<const VideoPicture>(std::move(frame))});
    }
}

}  // namespace aulivo
