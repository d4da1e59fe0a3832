#pragma once

#include "runtime/event/EventSource.h"

namespace aulivo {

/// Closes the connection to the server that takes the streams of this device; `nDidDisconnectFromStreamingServer` tells
/// when it is gone, also when there was none. It needs nobody to hold it.
class DisconnectLiveStreamingServerAction final : public EventSource {
public:
    void run();

private:
    void didClose();
    void complete();

    std::shared_ptr<DisconnectLiveStreamingServerAction> _self;  // until the close
};

}  // namespace aulivo
