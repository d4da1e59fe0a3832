#pragma once

#include "runtime/rtmp/RtmpMessage.h"

namespace aulivo::service {

[[nodiscard]] bool isMedia(const RtmpMessage& message);
[[nodiscard]] bool isKeyFrame(const RtmpMessage& message);
[[nodiscard]] bool isDecoderHeader(const RtmpMessage& message);  ///< settings without which nothing after it decodes

}  // namespace aulivo::service
