/*
 * Decodes audio messages into interleaved stereo floats at SoundTrack's rate. decode() opens a
 * decoder whenever the format or the header changes, sends it the message, and has receive()
 * collect the frames, each of which passes through resample(). The decoder and the resampler are
 * replaced separately: _opened and _header tell what the one was made for, _resampledFormat what
 * the other was.
 */
#include "runtime/media/codecs/AudioDecoder.h"

#include "runtime/media/sound/SoundTrack.h"

namespace aulivo {
namespace {

AVCodecID codecId(const AudioTag& tag)
{
    using enum AudioTag::Codec;
    switch (tag.codec) {
    case Pcm:
    case PcmLittleEndian: return tag.has16Bits ? AV_CODEC_ID_PCM_S16LE : AV_CODEC_ID_PCM_U8;
    case Adpcm: return AV_CODEC_ID_ADPCM_SWF;
    case Mp3:
    case Mp3At8: return AV_CODEC_ID_MP3;
    case Nellymoser16:
    case Nellymoser8:
    case Nellymoser: return AV_CODEC_ID_NELLYMOSER;
    case ALaw: return AV_CODEC_ID_PCM_ALAW;
    case MuLaw: return AV_CODEC_ID_PCM_MULAW;
    case Aac: return AV_CODEC_ID_AAC;
    case Speex: return AV_CODEC_ID_SPEEX;
    }
    // The codec of a parsed tag comes from four bits, so numbers without a name, such as 9, end
    // here. No decoder opens for them, and their messages give no samples.
    return AV_CODEC_ID_NONE;
}

bool isMonoOnly(AudioTag::Codec codec)
{
    using enum AudioTag::Codec;
    return codec == Speex || codec == Nellymoser16 || codec == Nellymoser8 || codec == Nellymoser;
}

}  // namespace

std::vector<float> AudioDecoder::decode(const AudioTag& tag)
{
    std::vector<float> samples;
    const bool hasNewHeader = tag.isHeader && tag.data != _header;
    // A repeated header that equals the last one keeps the decoder. _opened is set even when
    // opening fails, so a stream that cannot be decoded is not tried again, or logged, for each
    // message.
    if (!_opened || !_opened->hasFormatOf(tag) || hasNewHeader) {
        _header = tag.isHeader ? tag.data.toByteArray() : QByteArray();
        open(tag);
    }
    if (tag.isHeader || tag.data.isEmpty() || !_codec)
        return samples;

    _packet->data = const_cast<std::uint8_t*>(reinterpret_cast<const std::uint8_t*>(tag.data.data()));  // only read
    _packet->size = static_cast<int>(tag.data.size());
    if (avcodec_send_packet(_codec.get(), _packet.get()) < 0)
        return samples;
    receive(samples);
    if (tag.codec == AudioTag::Codec::Speex) {  // all frames but the first would wait for the next message
        // The null packet makes the decoder hand out the frames it holds back. After that it takes
        // no more packets until its buffers are flushed.
        avcodec_send_packet(_codec.get(), nullptr);
        receive(samples);
        avcodec_flush_buffers(_codec.get());
    }
    return samples;
}

/// Five bits of Speex may stand for 20 ms of silence: a broken message would fill the memory with hours of it.
void AudioDecoder::receive(std::vector<float>& samples)
{
    // One minute of sound; at 44100 Hz in stereo that would be 5292000 floats. The limit is tested
    // before each frame, so the last one may go a little beyond it.
    constexpr std::size_t longestMessage = 60 * SoundTrack::sampleRate * SoundTrack::channels;
    while (samples.size() < longestMessage && avcodec_receive_frame(_codec.get(), _frame.get()) >= 0)
        resample(*_frame, samples);
}

void AudioDecoder::flush()
{
    // The decoder stays open with its header, so the stream need not send that again.
    if (_codec)
        avcodec_flush_buffers(_codec.get());
}

void AudioDecoder::open(const AudioTag& tag)
{
    _opened = tag;
    // The data is a view into the message's body, which may be gone by the time the next tag is
    // compared.
    _opened->data = {};
    _codec = ffmpeg::openDecoder(codecId(tag), _header, [&](AVCodecContext& codec) {
        codec.sample_rate = tag.sampleRate;
        // The stereo flag is ignored for codecs with one channel: a Speex tag with the flag set
        // still opens as mono.
        av_channel_layout_default(&codec.ch_layout, tag.isStereo && !isMonoOnly(tag.codec) ? 2 : 1);
    });
}

void AudioDecoder::resample(const AVFrame& frame, std::vector<float>& samples)
{
    const Format format{frame.sample_rate, frame.ch_layout.nb_channels, frame.format};
    // Judged by the frame and not by the tag, since the decoder may find another rate or layout in
    // the data than the tag tells.
    if (!_resampler || format != _resampledFormat) {
        AVChannelLayout stereo = AV_CHANNEL_LAYOUT_STEREO;
        AVChannelLayout layout = frame.ch_layout;
        SwrContext* resampler = nullptr;
        swr_alloc_set_opts2(&resampler, &stereo, AV_SAMPLE_FMT_FLT, SoundTrack::sampleRate, &layout,
                            static_cast<AVSampleFormat>(frame.format), frame.sample_rate, 0, nullptr);
        _resampler.reset(resampler);
        if (swr_init(resampler) < 0) {
            // This frame is left out; with no resampler kept, the next frame tries again.
            _resampler.reset();
            return;
        }
        _resampledFormat = format;
    }
    ffmpeg::resample(*_resampler, frame.extended_data, frame.nb_samples, SoundTrack::channels, samples);
}

}  // namespace aulivo
