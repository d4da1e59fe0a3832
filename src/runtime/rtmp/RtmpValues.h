#pragma once

#include <vector>

#include "runtime/amf/AmfVersion.h"
#include "runtime/rtmp/RtmpMessage.h"
#include "runtime/value/Value.h"

/// The values in command and data messages.
namespace aulivo::rtmpValues {

[[nodiscard]] QByteArray encode(const std::vector<Value>& values, AmfVersion version);
/// Throws Error on bytes that are no values.
[[nodiscard]] std::vector<Value> decode(const RtmpMessage& message);

}  // namespace aulivo::rtmpValues
