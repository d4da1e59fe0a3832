#pragma once

namespace aulivo {

/// Where a recording's start position comes from.
struct OndemandStartPositionType {
    static constexpr int INVALID = 0;  ///< there is none: play from the beginning
    static constexpr int PARAM = 1;    ///< the seminar's settings name it
    static constexpr int RESUME = 2;   ///< the viewer left the recording there
};

}  // namespace aulivo
