/*
 * Encodes one channel of microphone samples as Speex or Nellymoser and wraps each packet in an
 * audio message. encode() converts new samples to the codec's rate, appends them to _waiting and
 * takes whole frames from there; the rest waits for the next call. Other settings reopen codec and
 * resampler through open(). _lastTimestamp outlives that, so the times of the messages do not go
 * back.
 */
#include "runtime/media/codecs/AudioEncoder.h"

#include <algorithm>

#include "runtime/media/capture/CaptureDevices.h"
#include "runtime/object/Error.h"

extern "C" {
#include <libavutil/opt.h>
}

namespace aulivo {
namespace {

AudioTag::Codec tagCodec(const AudioEncoding& encoding)
{
    using enum AudioTag::Codec;
    if (encoding.isSpeex)
        return Speex;
    // The rate bits of a tag stand for 5512, 11025, 22050 and 44100, so 8000 and 16000 need codes
    // of their own that imply the rate.
    return encoding.sampleRate == 8000 ? Nellymoser8 : encoding.sampleRate == 16000 ? Nellymoser16 : Nellymoser;
}

ffmpeg::Frame frameFor(const AVCodecContext& codec, std::span<const float> samples)
{
    auto frame = ffmpeg::makeFrame();
    // Count, format and layout have to be set before av_frame_get_buffer(), which works out the
    // size of the buffer from them.
    frame->nb_samples = codec.frame_size;
    frame->format = codec.sample_fmt;
    frame->sample_rate = codec.sample_rate;
    frame->ch_layout = codec.ch_layout;
    if (av_frame_get_buffer(frame.get(), 0) < 0)
        throw Error(u"no memory for sound"_s);
    // Speex is opened with 16 bit samples: 0.5 becomes 16383, its fraction cut off. Nellymoser
    // takes the floats as they are.
    if (codec.sample_fmt == AV_SAMPLE_FMT_S16)
        std::ranges::transform(samples, reinterpret_cast<std::int16_t*>(frame->data[0]),
                               [](float sample) { return static_cast<std::int16_t>(sample * INT16_MAX); });
    else
        std::ranges::copy(samples, reinterpret_cast<float*>(frame->data[0]));
    return frame;
}

}  // namespace

std::vector<RtmpMessage> AudioEncoder::encode(std::span<const float> samples, const AudioEncoding& encoding,
                                              std::uint32_t timestamp)
{
    // A codec that failed to open has been reset, so the next call tries again even with the same
    // settings.
    if (!_codec || encoding != _encoding)
        open(encoding);
    const auto* source = reinterpret_cast<const std::uint8_t*>(samples.data());
    ffmpeg::resample(*_resampler, &source, static_cast<int>(samples.size()), 1, _waiting);

    std::vector<RtmpMessage> messages;
    const auto frameSize = static_cast<std::size_t>(_codec->frame_size);
    std::size_t used = 0;
    // `used` does not pass the size, so the subtraction cannot wrap. With 800 samples waiting and
    // frames of 320, two are sent and 160 stay.
    for (; _waiting.size() - used >= frameSize; used += frameSize) {
        avcodec_send_frame(_codec.get(), frameFor(*_codec, {_waiting.data() + used, frameSize}).get());
        // The encoder may gather several frames before it gives a packet, so one frame can yield
        // none.
        while (avcodec_receive_packet(_codec.get(), _packet.get()) >= 0) {
            AudioTag tag;
            tag.codec = tagCodec(encoding);
            tag.sampleRate = encoding.sampleRate;
            tag.data = QByteArrayView(_packet->data, _packet->size);
            // Time from the start of this frame to the last sample, which the timestamp belongs
            // to. With 800 samples waiting at 16000 Hz and frames of 320, the first is 50 ms
            // behind and the second 30: at timestamp 1000 they get 950 and 970. The minimum below
            // keeps an early timestamp, such as 20, from wrapping below zero.
            const auto behind = static_cast<std::uint32_t>((_waiting.size() - used) * 1000 /
                                                           static_cast<std::size_t>(_codec->sample_rate));
            // Devices may hand over much at once, yet others take sound only in the order of its time.
            _lastTimestamp = std::max(_lastTimestamp, timestamp - std::min(timestamp, behind));
            messages.push_back({RtmpMessage::Type::Audio, 0, _lastTimestamp, tag.toBody()});
            // toBody() has copied the bytes that the tag merely viewed, so the packet can let go
            // of them.
            av_packet_unref(_packet.get());
        }
    }
    _waiting.erase(_waiting.begin(), _waiting.begin() + static_cast<std::ptrdiff_t>(used));
    return messages;
}

void AudioEncoder::open(const AudioEncoding& encoding)
{
    _codec = ffmpeg::makeEncoder(encoding.isSpeex ? AV_CODEC_ID_SPEEX : AV_CODEC_ID_NELLYMOSER);
    _encoding = encoding;
    // What waits has the rate of the former settings and cannot be joined to samples at the new
    // one.
    _waiting.clear();
    _codec->sample_rate = encoding.sampleRate;
    _codec->sample_fmt = encoding.isSpeex ? AV_SAMPLE_FMT_S16 : AV_SAMPLE_FMT_FLT;
    av_channel_layout_default(&_codec->ch_layout, 1);
    // These settings must be in place before the encoder opens. The flag makes it go by
    // global_quality, which counts in units of FF_QP2LAMBDA; a quality of 12 is taken as 10, and 0
    // frames per packet as 1.
    if (encoding.isSpeex) {
        _codec->flags |= AV_CODEC_FLAG_QSCALE;
        _codec->global_quality = FF_QP2LAMBDA * std::clamp(encoding.quality, 0, 10);
        av_opt_set_int(_codec->priv_data, "frames_per_packet", std::clamp(encoding.framesPerPacket, 1, 8), 0);
    }
    ffmpeg::openEncoder(_codec);

    AVChannelLayout mono = AV_CHANNEL_LAYOUT_MONO;
    SwrContext* resampler = nullptr;
    swr_alloc_set_opts2(&resampler, &mono, AV_SAMPLE_FMT_FLT, encoding.sampleRate, &mono, AV_SAMPLE_FMT_FLT,
                        CaptureDevices::sampleRate, 0, nullptr);
    _resampler.reset(resampler);
    swr_init(resampler);
}

}  // namespace aulivo
