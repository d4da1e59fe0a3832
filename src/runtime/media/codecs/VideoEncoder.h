#pragma once

#include <QSize>

#include "runtime/media/codecs/MediaTag.h"
#include "runtime/media/pictures/VideoPicture.h"
#include "runtime/rtmp/RtmpMessage.h"

#include <vector>

namespace aulivo {

struct H264Settings {
    QString profile;  ///< "baseline"
    QString level;    ///< "5"

    friend bool operator==(const H264Settings&, const H264Settings&) = default;
};

struct VideoEncoding {
    std::optional<H264Settings> h264;  ///< none: H.263
    double framesPerSecond = 15;
    int bytesPerSecond = 0;  ///< 0: as many as the quality takes
    int quality = 0;         ///< 0 to 100; 0: what the bytes allow
    int keyFrameInterval = 15;

    friend bool operator==(const VideoEncoding&, const VideoEncoding&) = default;
};

/// Turns pictures into video messages. Size and settings may change from one picture to the next.
class VideoEncoder {
public:
    [[nodiscard]] std::vector<RtmpMessage> encode(const VideoPicture& picture, const VideoEncoding& encoding,
                                                  std::uint32_t timestamp);

private:
    void open(QSize size, const VideoEncoding& encoding);
    void addHeader(std::vector<RtmpMessage>& messages, std::uint32_t timestamp) const;

    ffmpeg::Codec _codec;
    VideoEncoding _encoding;
    ffmpeg::Packet _packet = ffmpeg::makePacket();
    std::int64_t _frameNumber = 0;
};

}  // namespace aulivo
