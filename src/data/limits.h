#pragma once

#include "runtime/value/limits.h"

/// How much of a seminar's things servers and members may send.
namespace aulivo::limits {

inline constexpr int textLength = 50'000;
inline constexpr int encoderStreams = 10;        ///< of one encoder, each of another bitrate
inline constexpr int pollNumbers = 99;           ///< to choose from
inline constexpr double strokeLength = 100'000;  ///< in units of the whiteboard, some hundred times its width

}  // namespace aulivo::limits
