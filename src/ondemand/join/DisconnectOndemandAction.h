#pragma once

#include "ondemand/join/OndemandServerConnectionManager.h"

namespace aulivo {

/// Closes whatever is open of a recording or document. Also right when nothing is. Dispatches DisconnectOndemandEvents,
/// perhaps at once. It needs nobody to hold it.
class DisconnectOndemandAction final : public EventSource {
public:
    void run();

private:
    void didClose(Event& event);
    void complete();

    std::vector<std::shared_ptr<OndemandServerConnectionManager>> _waiting;  // for their close
    std::shared_ptr<DisconnectOndemandAction> _self;
};

}  // namespace aulivo
