#pragma once

#include "service/rtmp/RtmpPeer.h"

namespace aulivo::service {

/// Sends the client something to measure by, and then calls "onBWDone" with kilobits per second and latency.
void measureBandwidth(RtmpPeer& client);

}  // namespace aulivo::service
