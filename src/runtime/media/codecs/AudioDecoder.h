#pragma once

#include <vector>

#include "runtime/media/codecs/FFmpeg.h"
#include "runtime/media/codecs/MediaTag.h"

namespace aulivo {

/// Turns the audio messages of one stream into samples as SoundTrack takes them. The codec may change on the way.
class AudioDecoder {
public:
    [[nodiscard]] std::vector<float> decode(const AudioTag& tag);  ///< what cannot be decoded is left out
    void flush();                                                  ///< goes on somewhere else in the stream

private:
    void open(const AudioTag& tag);
    void receive(std::vector<float>& samples);
    void resample(const AVFrame& frame, std::vector<float>& samples);

    struct Format {
        int rate = 0;
        int channels = 0;
        int sampleFormat = -1;
        friend bool operator==(const Format&, const Format&) = default;
    };

    ffmpeg::Codec _codec;
    ffmpeg::Resampler _resampler;
    ffmpeg::Packet _packet = ffmpeg::makePacket();
    ffmpeg::Frame _frame = ffmpeg::makeFrame();
    std::optional<AudioTag> _opened;  // without its data
    QByteArray _header;
    Format _resampledFormat;
};

}  // namespace aulivo
