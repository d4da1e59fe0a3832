#pragma once

#include "runtime/object/Object.h"

namespace aulivo {

/// Closes the connection to the server that takes the streams of this device, and posts
/// `nDidDisconnectFromStreamingServer`, also when there was none.
class DisconnectLiveStreamingServerAction final : public Object {
public:
    void run();
};

}  // namespace aulivo
