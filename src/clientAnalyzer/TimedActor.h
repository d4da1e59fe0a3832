/*
 * Ties an actor's active state to a repeating timer. Activation runs work() within the same call
 * and then starts the timer, whose ticks run it again until deactivation stops them. The ticks
 * reach work() only after initialize() has attached the listener.
 */
#pragma once

#include "clientAnalyzer/ClientDataActor.h"
#include "runtime/time/Timer.h"

namespace aulivo {

/// An actor that works at once when it is activated and again after each interval.
template <std::derived_from<ClientDataActor> Actor>
class TimedActor : public Actor {
public:
    void activate() override
    {
        // Has to come before work(): the timer collector checks isActive() there, and sendNow()
        // does nothing while the sender isn't active.
        Actor::activate();
        // When an active actor is activated again, this lets its interval begin anew.
        _timer->stop();
        work();
        _timer->start();
    }

    void deactivate() override
    {
        Actor::deactivate();
        _timer->stop();
    }

protected:
    template <class... Arguments>
    explicit TimedActor(double intervalMilliSec, Arguments&&... arguments)
        : Actor(std::forward<Arguments>(arguments)...), _timer(make<Timer>(intervalMilliSec))
    {
    }

    void initialize() override
    {
        Actor::initialize();
        _timer->addEventListener(Timer::timer, {this, &TimedActor::work});
    }

    virtual void work() = 0;

private:
    std::shared_ptr<Timer> _timer;
};

}  // namespace aulivo
