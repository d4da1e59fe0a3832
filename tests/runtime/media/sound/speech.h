#pragma once

#include <QString>
#include <span>
#include <vector>

namespace aulivo::testing {

using Sound = std::vector<float>;  ///< one channel, 44100 samples a second

/// Twelve seconds of real speech, changed by filters of ffmpeg's.
[[nodiscard]] Sound say(const QString& words, const QString& voice, const QString& filters = "anull");
[[nodiscard]] Sound present(const QString& filters = "anull");  ///< welcomes an audience, without a pause

[[nodiscard]] double decibels(std::span<const float> sound);

}  // namespace aulivo::testing
