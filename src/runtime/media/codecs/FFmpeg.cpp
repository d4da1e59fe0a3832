/*
 * Opens FFmpeg's decoders and encoders and converts samples for the classes that use them. A
 * decoder is set up through a callback and opened in one call, while an encoder is made, set up by
 * the caller and then opened. Failure differs too: openDecoder() logs it and returns nothing,
 * whereas the encoder functions throw.
 */
#include "runtime/media/codecs/FFmpeg.h"

#include <QDebug>
#include <cstring>

#include "runtime/object/Error.h"

namespace aulivo::ffmpeg {
namespace {

/// In some releases, the library's own decoder for Speex reads the first frame of a packet only.
const AVCodec* findDecoder(AVCodecID id)
{
    const AVCodec* better = id == AV_CODEC_ID_SPEEX ? avcodec_find_decoder_by_name("libspeex") : nullptr;
    return better ? better : avcodec_find_decoder(id);
}

}  // namespace

void resample(SwrContext& resampler, const std::uint8_t* const* source, int count, int channels,
              std::vector<float>& samples)
{
    const std::size_t before = samples.size();
    // An upper bound that includes what the resampler still holds, so the vector first grows too
    // far and is then cut. With 100 floats there, room for 50 and 2 channels, it grows to 200; if
    // 48 are written, 196 remain. A failed conversion counts as 0 and leaves the vector as it was.
    const int room = swr_get_out_samples(&resampler, count);
    samples.resize(before + static_cast<std::size_t>(room) * channels);
    auto* target = reinterpret_cast<std::uint8_t*>(samples.data() + before);
    const int written = swr_convert(&resampler, &target, room, const_cast<const std::uint8_t**>(source), count);
    samples.resize(before + static_cast<std::size_t>(std::max(written, 0)) * channels);
}

Codec openDecoder(AVCodecID id, const QByteArray& header, const std::function<void(AVCodecContext&)>& prepare)
{
    av_log_set_level(AV_LOG_FATAL);  // broken data is a network's daily bread
    const AVCodec* decoder = findDecoder(id);
    Codec codec(decoder ? avcodec_alloc_context3(decoder) : nullptr);
    if (codec) {
        prepare(*codec);
        if (!header.isEmpty()) {
            // Comes from the library's allocator because the context frees it. The zeroed padding
            // is required, as decoders may read past the end of the header.
            codec->extradata = static_cast<std::uint8_t*>(av_mallocz(header.size() + AV_INPUT_BUFFER_PADDING_SIZE));
            codec->extradata_size = static_cast<int>(header.size());
            std::memcpy(codec->extradata, header.constData(), header.size());
        }
        if (avcodec_open2(codec.get(), decoder, nullptr) >= 0)
            return codec;
    }
    // Reached when there is no decoder, no context, or the decoder refuses to open.
    qWarning() << "[FFmpeg] cannot decode" << avcodec_get_name(id);
    return {};
}

Codec makeEncoder(AVCodecID id)
{
    av_log_set_level(AV_LOG_FATAL);
    const AVCodec* encoder = avcodec_find_encoder(id);
    if (!encoder)
        throw Error(u"no encoder for %1"_s.arg(QString::fromUtf8(avcodec_get_name(id))));
    return Codec(avcodec_alloc_context3(encoder));
}

void openEncoder(Codec& codec)
{
    const AVCodec* encoder = codec->codec;  // the context forgets it when it does not open
    if (avcodec_open2(codec.get(), encoder, nullptr) >= 0)
        return;
    // Leaves the caller with an empty codec instead of one that is set up but not open. The name
    // below belongs to the library's encoder, not to the context.
    codec.reset();
    throw Error(u"cannot encode %1 with these settings"_s.arg(QString::fromUtf8(encoder->name)));
}

}  // namespace aulivo::ffmpeg
