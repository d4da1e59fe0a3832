#pragma once

#include "runtime/media/WorkThread.h"
#include "runtime/media/codecs/AudioEncoder.h"
#include "runtime/media/codecs/VideoEncoder.h"

namespace aulivo {

/// Encodes what is published on a thread of its own.
class StreamEncoder {
public:
    using Receiver = std::function<void(const RtmpMessage&)>;

    explicit StreamEncoder(Receiver onMessage);  ///< called on the event thread

    /// Pictures that come faster than they can be encoded are left out.
    void encode(std::shared_ptr<const VideoPicture> picture, const VideoEncoding& encoding, std::uint32_t timestamp);
    void encode(std::span<const float> samples, const AudioEncoding& encoding, std::uint32_t timestamp);

private:
    void deliver(std::vector<RtmpMessage> messages);

    Receiver _onMessage;
    VideoEncoder _video;  // used by the thread alone, like the next one
    AudioEncoder _audio;
    WorkThread _thread;  // last, so that it ends first
};

}  // namespace aulivo
