#pragma once

#include <vector>

#include "runtime/rtmp/RtmpMessage.h"

/// Several messages of a stream in one.
namespace aulivo::aggregateMessage {

/// The messages that it holds, timed as if each had come by itself. Throws Error when it is cut short.
[[nodiscard]] std::vector<RtmpMessage> takeApart(const RtmpMessage& aggregate);

}  // namespace aulivo::aggregateMessage
