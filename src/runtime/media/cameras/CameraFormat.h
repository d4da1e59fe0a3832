#pragma once

#include <QSize>
#include <cstdint>
#include <optional>

extern "C" {
#include <libavutil/pixfmt.h>
}

namespace aulivo {

class CameraFile;
struct CameraMode;

/// What a camera can be asked for.
struct CameraFormat {
    std::uint32_t form = 0;  ///< of its pictures, by the name that the system has for it
    QSize size;
    double framesPerSecond = 0;  ///< at most; 0 when the camera doesn't say

    static constexpr AVPixelFormat jpeg = AV_PIX_FMT_NONE;
    [[nodiscard]] static std::optional<AVPixelFormat> pixelFormat(std::uint32_t form);  ///< none: we can't read it

    /// The smallest that needs no enlarging and is fast enough. A camera that is slower gives the fastest of those that
    /// are large enough, a smaller one its largest. None when we can read nothing that the camera sends.
    [[nodiscard]] static std::optional<CameraFormat> choose(const CameraFile& camera, const CameraMode& mode);
};

}  // namespace aulivo
