#pragma once

#include <span>
#include <vector>

#include "runtime/media/codecs/FFmpeg.h"
#include "runtime/media/codecs/MediaTag.h"
#include "runtime/rtmp/RtmpMessage.h"

namespace aulivo {

struct AudioEncoding {
    bool isSpeex = false;  ///< else Nellymoser
    int sampleRate = 8000;
    int quality = 6;          ///< of Speex, 0 to 10
    int framesPerPacket = 2;  ///< of Speex

    friend bool operator==(const AudioEncoding&, const AudioEncoding&) = default;
};

/// Turns a microphone's samples into audio messages. The settings may change at any time.
class AudioEncoder {
public:
    /// `samples`: one channel, as microphones give them, the last one taken at the timestamp.
    [[nodiscard]] std::vector<RtmpMessage> encode(std::span<const float> samples, const AudioEncoding& encoding,
                                                  std::uint32_t timestamp);

private:
    void open(const AudioEncoding& encoding);

    ffmpeg::Codec _codec;
    ffmpeg::Resampler _resampler;
    ffmpeg::Packet _packet = ffmpeg::makePacket();
    AudioEncoding _encoding;
    std::uint32_t _lastTimestamp = 0;
    std::vector<float> _waiting;  // at the codec's rate, less than it takes at a time
};

}  // namespace aulivo
