#pragma once

#include "net/LiveServerConnectionManager.h"

namespace aulivo {

/// Leaves the live seminar, however far the join has got: stops what the servers tell, closes their connections and
/// clears the room. Also right when there is nothing to leave. Dispatches DisconnectLiveEvents, each behind its
/// notification. It needs nobody to hold it.
class DisconnectLiveAction final : public EventSource {
public:
    void run();

    [[nodiscard]] static bool isAnyServerConnected();

private:
    using Manager = std::shared_ptr<LiveServerConnectionManager>;

    void silenceServers();
    void endOwnStream();
    void closeConnections();
    void didClose(Event& event);
    void complete();

    std::vector<Manager> _waiting;  // for their close
    std::shared_ptr<DisconnectLiveAction> _self;
};

}  // namespace aulivo
