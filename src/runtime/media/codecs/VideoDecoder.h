#pragma once

#include <vector>

#include "runtime/media/codecs/MediaTag.h"
#include "runtime/media/pictures/VideoPicture.h"

namespace aulivo {

/// Turns the video messages of one stream into pictures. The codec may change on the way.
class VideoDecoder {
public:
    struct Picture {
        double positionMs = 0;  ///< when it is to be shown
        std::shared_ptr<const VideoPicture> picture;
    };

    /// None, one or several pictures: codecs may hold some back. What cannot be decoded is left out.
    [[nodiscard]] std::vector<Picture> decode(const VideoTag& tag, double positionMs);
    [[nodiscard]] std::vector<Picture> finish();  ///< what is still held back, at the end of a stream
    void flush();                                 ///< goes on somewhere else in the stream

private:
    void open(const VideoTag& tag);
    void collect(std::vector<Picture>& pictures);

    ffmpeg::Codec _codec;
    std::optional<VideoTag::Codec> _codecOfTags;
    QByteArray _header;
    ffmpeg::Packet _packet = ffmpeg::makePacket();
    bool _waitsForKeyFrame = true;
};

}  // namespace aulivo
