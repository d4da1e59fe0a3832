/*
 * Holds one event and passes it to its dispatcher at most once, when the timer completes or when
 * the wait is cut short. doDelayDispatch begins the wait; hurry changes it, and all ways end in
 * deliver, which then announces COMPLETE.
 */
#include "core/DelayEventProxy.h"

#include "runtime/time/Clock.h"

namespace aulivo {

DelayEventProxy::DelayEventProxy(std::shared_ptr<Event> event, std::weak_ptr<EventSource> dispatcher, double delayMsec,
                                 int delayType)
    : _event(std::move(event)),
      _dispatcher(std::move(dispatcher)),
      _delayTimer(make<Timer>(delayMsec, 1)),
      _delayType(delayType)
{
}

void DelayEventProxy::initialize()
{
    _delayTimer->addEventListener(Timer::timerComplete, {this, &DelayEventProxy::deliver});
}

double DelayEventProxy::remainingMsec() const
{
    return _dueMs - clock::now();
}

void DelayEventProxy::doDelayDispatch()
{
    _delayTimer->start();
    _dueMs = clock::now() + _delayTimer->delay();
}

void DelayEventProxy::hurry(double delayMsec)
{
    if (delayMsec <= 0)
        return forceDispatch();
    _delayTimer->setDelay(delayMsec);
    // Counts from now, not from the start: hurry(200) at 300 ms into a wait of 1000 ms moves the
    // due time to 500 ms.
    _dueMs = clock::now() + delayMsec;
}

void DelayEventProxy::forceDispatch()
{
    // A wait that is not running is left alone, so nothing goes out before doDelayDispatch.
    if (!_delayTimer->isRunning())
        return;
    _delayTimer->stop();
    deliver();
}

void DelayEventProxy::deliver()
{
    // Taken first: a listener that releases held events must not get this one again.
    const auto event = std::exchange(_event, nullptr);
    if (!event)
        return;
    // The dispatcher is held weakly: if it is gone, the event reaches nobody, but COMPLETE still
    // follows.
    if (const auto dispatcher = _dispatcher.lock())
        dispatcher->dispatchEvent(event);
    dispatchEvent(COMPLETE);
}

}  // namespace aulivo
