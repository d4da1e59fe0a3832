#pragma once

#include "runtime/value/limits.h"

/// How much of a seminar's things servers and members may send.
namespace aulivo::limits {

inline constexpr int textLength = 50'000;
inline constexpr int banners = 30;
inline constexpr int bannerBytes = 128 * 1024 * 1024;  ///< of all banners together
inline constexpr double bufferSeconds = 60;            ///< that a live stream may be behind by order
inline constexpr int encoderStreams = 10;              ///< of one encoder, each of another bitrate
inline constexpr int pollNumbers = 99;                 ///< to choose from

}  // namespace aulivo::limits
