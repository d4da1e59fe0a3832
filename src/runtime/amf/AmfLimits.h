#pragma once

/// How much a message may ask of its reader: far more than the service ever sends, far less than would hurt.
namespace aulivo::amfLimits {

inline constexpr int depth = 100;
inline constexpr int values = 4'000'000;
inline constexpr int sparseIndex = 100'000;  ///< higher keys of associative lists are names

}  // namespace aulivo::amfLimits
