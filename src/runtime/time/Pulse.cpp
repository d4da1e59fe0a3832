#include "runtime/time/Pulse.h"

#include "runtime/platform/Presence.h"

namespace aulivo {

void Pulse::initialize()
{
    EventSource::initialize();
    _timer->addEventListener(Timer::timer, {this, [this] { dispatchEvent(Timer::timer); }});
    Presence::getInstance()->addEventListener(Presence::changed, {this, &Pulse::followUser});
}

void Pulse::start()
{
    _isRunning = true;
    if (Presence::getInstance()->isWindowSeen())
        _timer->start();
}

void Pulse::stop()
{
    _isRunning = false;
    _timer->stop();
}

void Pulse::followUser()
{
    const bool isSeen = Presence::getInstance()->isWindowSeen();
    if (!_isRunning || isSeen == _timer->isRunning())
        return;
    if (!isSeen)
        return _timer->stop();
    _timer->start();
    dispatchEvent(Timer::timer);
}

}  // namespace aulivo
