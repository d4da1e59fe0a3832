/*
 * Keeps the exchanges sorted by urgency and lets a timer decide which go on and which give way.
 * Entering and leaving set off a look at once, and look() repeats every 250 ms while several
 * remain and not all are awaited.
 */
#include "runtime/http/RightOfWay.h"

#include <algorithm>

#include "runtime/http/HttpExchange.h"
#include "runtime/object/Singletons.h"
#include "runtime/time/Timer.h"

namespace aulivo {

std::shared_ptr<RightOfWay> RightOfWay::instance()
{
    return Singletons::get<RightOfWay>([] { return std::make_shared<RightOfWay>(); });
}

RightOfWay::RightOfWay() : _nextLook(make<Timer>(0, 1))
{
    _nextLook->addEventListener(Timer::timer, [this] { look(); });
}

void RightOfWay::enter(HttpExchange& one)
{
    // Removed first, so that one whose urgency has changed isn't listed twice and lands behind its
    // equals.
    std::erase(_all, &one);
    _all.insert(std::ranges::upper_bound(_all, one.urgency(), {}, &HttpExchange::urgency), &one);
    if (one.urgency() == Urgency::Awaited)
        one.goOn();
    lookIn(0);
}

// The list holds bare pointers, so an exchange must leave before it is destroyed.
void RightOfWay::leave(HttpExchange& one)
{
    std::erase(_all, &one);
    lookIn(0);  // mostly its outcome sets off the next request, which must come first
}

void RightOfWay::lookIn(double ms)
{
    _nextLook->reset();
    // The last is the least urgent: if it is awaited, all are, and enter() has already started
    // them.
    if (_all.empty() || _all.back()->urgency() == Urgency::Awaited)
        return;
    _nextLook->setDelay(ms);
    _nextLook->start();
}

void RightOfWay::look()
{
    bool isTaken = false;
    bool isSlow = false;
    // Say A is awaited and B is ahead. While A is alive B isn't started, and once A is slow B
    // gives way; if A isn't alive, B goes on.
    for (HttpExchange* one : _all) {
        if (!isTaken)
            one->goOn();
        else if (isSlow && one->urgency() != Urgency::Awaited)
            one->giveWay();
        isTaken = isTaken || one->isAlive();
        isSlow = isSlow || one->isSlow();
    }
    std::erase_if(_all,
                  [](const HttpExchange* one) { return one->urgency() == Urgency::Forgone && !one->isUnderway(); });
    constexpr double periodMs = 250;
    if (_all.size() > 1)
        lookIn(periodMs);
}

}  // namespace aulivo
