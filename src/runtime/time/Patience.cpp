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
    const double silentMs = clock::now() - _heardAtMs();
    if (silentMs < _limits.silenceMs)
        lookAfter(_limits.silenceMs - silentMs);
    else
        dispatchEvent(lost);
}

void Patience::lookAfter(double ms)
{
    _timer->setDelay(ms);
    _timer->restart();
}

}  // namespace aulivo
