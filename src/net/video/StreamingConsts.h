#pragma once

#include <QString>

namespace aulivo {

/// What all live and recorded streams have in common.
struct StreamingConsts {
    static inline const QString PUBLISHING_VIDEO_CODEC_H263 = QStringLiteral("h263");
    static inline const QString PUBLISHING_VIDEO_CODEC_H264 = QStringLiteral("h264");

    // Nobody reads these yet
    static inline const QString TRANSCODE_PROFILE_VIDEO_CODEC_H263 = QStringLiteral("flv1");
    static inline const QString TRANSCODE_PROFILE_VIDEO_CODEC_H264 = QStringLiteral("h264");
    static inline const QString ABR_H264_EXTENSION = QStringLiteral(".mp4");  ///< of recorded variants

    static constexpr double ONDEMAND_MINIMUM_BUFFER_TIME = 0.3;  ///< seconds
    static constexpr double LIVE_MINIMUM_BUFFER_TIME = 0.3;      ///< seconds
    static constexpr double LIVE_BASE_BUFFER_TIME_MAX = 0.5;     ///< seconds that a live stream may hold on top
};

}  // namespace aulivo
