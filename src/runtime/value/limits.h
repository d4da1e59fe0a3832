#pragma once

#include <cstdint>

/// How much of each thing others may ask of us: far more than the service ever sends, far less than would hurt.
/// Those of a seminar's own things are in data/limits.h.
namespace aulivo::limits {

// A message
inline constexpr int depth = 100;
inline constexpr int values = 4'000'000;     ///< what it refers to counts each time
inline constexpr int spareValues = 200'000;  ///< more than it has bytes: by references, and by gaps in lists
inline constexpr int bytesOfValue = 32;      ///< longer texts count as several values
inline constexpr int sparseIndex = 100'000;  ///< higher keys of associative lists are names

inline constexpr std::int64_t videoPixels = 4096 * 2304;       ///< of one picture
inline constexpr std::int64_t picturePixels = 8192 * 8192;     ///< of a still picture: 256 MB once it is unpacked
inline constexpr std::int64_t streamBytes = 64 * 1024 * 1024;  ///< received and not played yet

}  // namespace aulivo::limits
