#include "checker/network/CheckerCommonTestAction.h"

namespace aulivo {

void CheckerCommonTestAction::initialize()
{
    _connectTimeoutTimer = make<Timer>(connectTimeoutDurationMsec(), 1);
    _connectTimeoutTimer->addEventListener(Timer::timerComplete, {this, [this] { connectTimeoutHandler(); }});
}

}  // namespace aulivo
