#pragma once

#include <vector>

#include "data/video/TranscodeSettings.h"

namespace aulivo {

/// One participant as the servers describe them.
class RemoteUserStatusData final : public Object {
public:
    /// None without data.
    static std::shared_ptr<RemoteUserStatusData> create(const Value& data);

    QString uid;              ///< the shown name
    QString pid;              ///< the publish stream id
    bool isAudience = false;  ///< else a host
    bool isAVOffMode = false;
    bool isAudioOffMode = false;
    bool isVideoOffMode = false;
    bool isPublishing = false;
    bool isSharing = false;
    bool isFMLE = false;  ///< the video comes from an external encoder
    int multiBitrateLength = 0;
    bool isH264 = false;
    QString sid;  ///< the seminar user id
    std::vector<TranscodeSettings> transcodeSettings;

    [[nodiscard]] bool isEmpty() const { return uid.isEmpty() || pid.isEmpty(); }
};

}  // namespace aulivo
