#pragma once

#include <functional>
#include <optional>
#include <span>

#include "runtime/media/pictures/VideoPicture.h"
#include "runtime/rtmp/RtmpMessage.h"

namespace aulivo::testing {

/// Sound and pictures that tell their own time, so that a test knows which moment of the presenter is heard and seen.
namespace clockMedia {

constexpr int soundStepMs = 10;    ///< so exactly sound tells it
constexpr int pictureStepMs = 40;  ///< 25 a second
constexpr int longestMs = 40'000;  ///< afterwards it begins again

[[nodiscard]] RtmpMessage soundFrom(int ms, int lengthMs);
/// Key frames come so often, in pictures. Where nothing moves there are none.
[[nodiscard]] std::vector<RtmpMessage> pictures(
    int lengthMs, int keyFrameInterval, const std::function<bool(int ms)>& moves = [](int) { return true; });

/// Which steps of the sound are heard, each in a sample of its own.
[[nodiscard]] std::optional<int> momentOf(float sample);
[[nodiscard]] int momentOf(const VideoPicture& picture);

}  // namespace clockMedia
}  // namespace aulivo::testing
