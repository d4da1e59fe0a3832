#pragma once

namespace aulivo {

struct StreamStatistics {
    double audioBytesPerSecond = 0;
    double videoBytesPerSecond = 0;
    double maxBytesPerSecond = 0;  ///< the highest fill rate seen lately
    int droppedFrames = 0;
    double dataBytes = 0;  ///< of data messages since the stream was made
};

}  // namespace aulivo
