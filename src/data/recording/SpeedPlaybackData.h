#pragma once

#include "data/recording/OndemandStreamData.h"

namespace aulivo {

/// The recorded stream files for one playback speed. The lists of all speeds have the same streams in the same places.
struct SpeedPlaybackData {
    explicit SpeedPlaybackData(const Value& data);

    double speed;  ///< 1: as recorded; not a number when the server named none
    std::vector<OndemandStreamData> presenterStreamDatas;
    std::vector<OndemandStreamData> audienceStreamDatas;
    std::vector<OndemandStreamData> sharingStreamDatas;
    std::vector<OndemandStreamData> movieStreamDatas;
};

}  // namespace aulivo
