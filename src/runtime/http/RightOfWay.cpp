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

RightOfWay::RightOfWay() : _nextLook(make<Timer>(250))
{
    _nextLook->addEventListener(Timer::timer, [this] { look(); });
}

void RightOfWay::enter(HttpExchange& one)
{
    remove(one);
    _all.insert(std::ranges::upper_bound(_all, one.urgency(), {}, &HttpExchange::urgency), &one);
    look();
}

void RightOfWay::leave(HttpExchange& one)
{
    remove(one);
    look();
}

void RightOfWay::remove(const HttpExchange& one)
{
    std::erase(_all, &one);
}

void RightOfWay::look()
{
    bool isTaken = false;
    bool isSlow = false;
    for (HttpExchange* one : std::vector(_all)) {
        if (one->urgency() == Urgency::Awaited || !isTaken)
            one->goOn();
        else if (isSlow)
            one->giveWay();
        isTaken = isTaken || one->isAlive();
        isSlow = isSlow || one->isSlow();
    }
    std::erase_if(_all,
                  [](const HttpExchange* one) { return one->urgency() == Urgency::Forgone && !one->isUnderway(); });
    if (_all.size() > 1 && _all.back()->urgency() != Urgency::Awaited)
        _nextLook->start();
    else
        _nextLook->stop();
}

}  // namespace aulivo
