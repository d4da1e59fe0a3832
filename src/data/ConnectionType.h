#pragma once

#include <QString>
#include <cstdint>

namespace aulivo {

/// The servers that the client connects to, and the modes in which it logs in to them.
struct ConnectionType {
    enum Id : std::uint32_t {
        CENTER = 1,     ///< runs the room
        STREAMING = 2,  ///< takes the streams of hosts and speakers
        WHITEBOARD = 3,
        RELAY = 4,  ///< brings the streams to the audience
        ONDEMAND_STREAMING = 5,
        ONDEMAND_CENTER = 6,
        ONDEMAND_WHITEBOARD = 7,
        FMLE_MANAGER = 8,  ///< external encoders
        MOVIE = 9,
        ONDEMAND_CDN_STREAMING = 16,  ///< preferred to ONDEMAND_STREAMING when connected
    };

    static inline const QString MODE_PRESENTER_ON_CENTER = QStringLiteral("MEETING");
    static inline const QString MODE_AUDIENCE_ON_CENTER = QStringLiteral("AUDIENCE");
    static inline const QString MODE_MOBILE_AUDIENCE_ON_CENTER = QStringLiteral("MOBILE_AUDIENCE");
    static inline const QString MODE_STREAMING = QStringLiteral("VIDEO");
    static inline const QString MODE_PRESENTER_ON_WB = QStringLiteral("AUDIENCE_OPTION_MODE");
    static inline const QString MODE_AUDIENCE_ON_WB = QStringLiteral("AUDIENCE_OPTION_USER");
    static inline const QString MODE_SHARING = QStringLiteral("SHARING_SENDER");
    static inline const QString MODE_ONDEMAND_STREAMING = QStringLiteral("PLAYER");
    static inline const QString MODE_DATA = QStringLiteral("DATA");
    static inline const QString MODE_DATA_ON_WB = QStringLiteral("PLAYER");
};

}  // namespace aulivo
