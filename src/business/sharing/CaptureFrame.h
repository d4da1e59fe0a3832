#pragma once

#include <cstdint>

namespace aulivo {

/// How a host wants to share a desktop.
struct CaptureFrame {
    std::uint32_t bitrateKbps = 0;
    std::uint32_t framerateFps = 0;
    std::uint32_t width = 0;
    std::uint32_t height = 0;
    std::uint32_t maxWidth = 0;
    std::uint32_t maxHeight = 0;
    bool useWithVideo = false;  ///< the presenter's picture stays beside it
};

}  // namespace aulivo
