#pragma once

namespace aulivo {

/// What all live and recorded streams have in common.
struct StreamingConsts {
    static constexpr double LIVE_MINIMUM_BUFFER_TIME = 0.3;   ///< seconds
    static constexpr double LIVE_BASE_BUFFER_TIME_MAX = 0.5;  ///< seconds that a live stream may hold on top
};

}  // namespace aulivo
