#include "runtime/time/Patience.h"

#include "runtime/time/Clock.h"

namespace aulivo {

Patience::Patience(Limits limits, Callback<double()> heardAtMs) : _limits(limits), _heardAtMs(std::move(heardAtMs)) {}

void Patience::initialize()
{
    _timer->addEventListener(Timer::timer, {this, &Patience::look});
}

void Patience::ask()
{
    lookAfter(_limits.answerMs);
}

void Patience::look()
{
    const double leftMs = _heardAtMs() + _limits.silenceMs - clock::now();
    if (leftMs >= 1)  // less may be a rounding, which no time takes away
        lookAfter(leftMs);
    else
        dispatchEvent(lost);
}

void Patience::lookAfter(double ms)
{
    _timer->setDelay(ms);
    _timer->restart();
}

}  // namespace aulivo
