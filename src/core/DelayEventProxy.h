#pragma once

#include "runtime/event/Event.h"
#include "runtime/time/Clock.h"

namespace aulivo {

/// One event on hold.
struct DelayEventProxy {
    std::shared_ptr<Event> event;  ///< none once it is being delivered, or dropped
    std::function<double()> delayMsec;
    int delayType = 0;
    double heldAtMs = clock::now();

    [[nodiscard]] double remainingMsec() const { return heldAtMs + delayMsec() - clock::now(); }
};

}  // namespace aulivo
