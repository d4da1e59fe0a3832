#pragma once

#include "clientAnalyzer/ClientDataCollector.h"
#include "clientAnalyzer/TimedActor.h"

namespace aulivo {

/// Base of those who look at something again and again.
class ClientDataTimerCollector : public TimedActor<ClientDataCollector> {
protected:
    using TimedActor::TimedActor;

    [[nodiscard]] virtual Samples collect() = 0;

private:
    void work() final
    {
        if (isActive())
            poolDatas(collect());
    }
};

}  // namespace aulivo
