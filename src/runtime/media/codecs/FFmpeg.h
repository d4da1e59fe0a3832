#pragma once

#include <QByteArray>
#include <functional>
#include <memory>
#include <vector>

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavutil/frame.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

/// Owners for what the codec library hands out.
namespace aulivo::ffmpeg {

struct Release {
    void operator()(AVCodecContext* codec) const { avcodec_free_context(&codec); }
    void operator()(AVFrame* frame) const { av_frame_free(&frame); }
    void operator()(AVPacket* packet) const { av_packet_free(&packet); }
    void operator()(SwrContext* resampler) const { swr_free(&resampler); }
    void operator()(SwsContext* scaler) const { sws_freeContext(scaler); }
};

using Codec = std::unique_ptr<AVCodecContext, Release>;
using Frame = std::unique_ptr<AVFrame, Release>;
using Packet = std::unique_ptr<AVPacket, Release>;
using Resampler = std::unique_ptr<SwrContext, Release>;
using Scaler = std::unique_ptr<SwsContext, Release>;

inline Frame makeFrame()
{
    return Frame(av_frame_alloc());
}
inline Packet makePacket()
{
    return Packet(av_packet_alloc());
}

/// Adds what the resampler makes of `count` samples of each channel to those that are there.
void resample(SwrContext& resampler, const std::uint8_t* const* source, int count, int channels,
              std::vector<float>& samples);

/// None, and a line in the log, when the library cannot decode it. `header`: what the decoder must know beforehand.
[[nodiscard]] Codec openDecoder(AVCodecID id, const QByteArray& header,
                                const std::function<void(AVCodecContext&)>& prepare);

/// Ready to be set up, then opened. Both throw Error when the library cannot do it.
[[nodiscard]] Codec makeEncoder(AVCodecID id);
void openEncoder(Codec& codec);

}  // namespace aulivo::ffmpeg
