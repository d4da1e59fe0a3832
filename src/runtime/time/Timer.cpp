/*
 * Each period is a single booking with the Schedule: plan() books a tick, and tick() counts it and
 * books the next. The ticket also tells whether the timer runs, zero meaning stopped.
 */
#include "runtime/time/Timer.h"

#include <algorithm>

#include "runtime/object/Singletons.h"

namespace aulivo {

Timer::Timer(double delayMs, int repeatCount) : _delayMs(delayMs), _repeatCount(repeatCount) {}

Timer::~Timer()
{
    // Without a Schedule there is nothing to cancel.
    if (isRunning() && Singletons::exists<Schedule>())
        stop();
}

void Timer::start()
{
    if (isRunning() || (_repeatCount > 0 && _currentCount >= _repeatCount))
        return;
    plan();
}

void Timer::stop()
{
    if (_ticket)
        Schedule::instance().cancel(std::exchange(_ticket, 0));
}

void Timer::reset()
{
    stop();
    _currentCount = 0;
}

void Timer::restart()
{
    reset();
    start();
}

void Timer::setDelay(double ms)
{
    _delayMs = ms;
    if (isRunning()) {
        stop();
        plan();
    }
}

void Timer::plan()
{
    // Only a first period may be shorter than the clock's millisecond: a repeating one would leave no time for others.
    const double delay = _currentCount > 0 ? std::max(_delayMs, 1.0) : _delayMs;
    _ticket = Schedule::instance().after(delay, [this] { tick(); });
}

void Timer::tick()
{
    // Keeps the timer alive through both dispatches, since a handler may drop it.
    const auto self = share(this);
    ++_currentCount;
    const bool isLast = _repeatCount > 0 && _currentCount >= _repeatCount;
    _ticket = 0;
    // Booked before the handlers run, so that a stop() or setDelay() in one of them acts on this
    // next period.
    if (!isLast)
        plan();
    dispatchEvent(timer);
    if (isLast)
        dispatchEvent(timerComplete);
}

}  // namespace aulivo
