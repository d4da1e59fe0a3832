#pragma once

#include "clientAnalyzer/ClientDataSender.h"
#include "clientAnalyzer/TimedActor.h"

namespace aulivo {

/// Base of those who send again and again.
class ClientDataTimerSender : public TimedActor<ClientDataSender> {
protected:
    using TimedActor::TimedActor;

private:
    void work() final { sendNow(); }
};

}  // namespace aulivo
