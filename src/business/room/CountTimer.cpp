/*
 * Polls the uptime and dispatches a tick for each period that is due.
 */
#include "business/room/CountTimer.h"

#include "runtime/time/Clock.h"

namespace aulivo {

void CountTimer::initialize()
{
    _poll->addEventListener(Timer::timer, {this, &CountTimer::look});
}

void CountTimer::start()
{
    _originTime = clock::uptimeMs();
    _poll->restart();
}

void CountTimer::look()
{
    if (clock::uptimeMs() - _originTime < _durationMs - _poll->delay())
        return;
    // Moving on by one period, not to now, keeps the lateness for later polls.
    _originTime += _durationMs;
    dispatchEvent(Timer::timer);
}

}  // namespace aulivo
