/*
 * Keeps events in a queue in hand-over order and passes them on when their time has come, when
 * they are released early or when the queue is full. Selective releases gather their events with
 * withAllBefore, and deliver takes each one out of the queue before listeners hear of it. A single
 * timer, connected in initialize and set anew at each look, drives the next check.
 */
#include "core/DelayEventDispatcher.h"

#include <algorithm>
#include <ranges>

#include "core/DelayEventProxy.h"

namespace aulivo {
namespace {

constexpr std::size_t mostHeld = 500;  // each further event looks through them

}  // namespace

void DelayEventDispatcher::initialize()
{
    _nextLook->addEventListener(Timer::timer, {this, &DelayEventDispatcher::deliverWhatIsDue});
}

void DelayEventDispatcher::dispatchDelayEvent(const std::shared_ptr<Event>& event, const DelayMsec& delayMsec,
                                              int delayType)
{
    // Without a delay the event goes out within this call, after the held ones it has to follow
    // and those that these follow in turn.
    if (!delayMsec) {
        deliver(withAllBefore([&](const auto& held) { return hasToFollow(*event, *held.event); }));
        dispatchEvent(event);
        return;
    }
    _queuingDatas.push_back(std::make_shared<DelayEventProxy>(event, delayMsec, delayType));
    // The 501st entry pushes out the oldest, which has nothing held before it, so no order needs
    // checking.
    if (_queuingDatas.size() > mostHeld)
        deliver({_queuingDatas.front()});
    deliverWhatIsDue();
}

void DelayEventDispatcher::deliverWhatIsDue()
{
    constexpr double hairMs = 0.01;
    double nextMs = 500;  // by then, a delay may have got shorter
    const auto due = withAllBefore([&](const DelayEventProxy& held) {
        const double remainingMs = held.remainingMsec();
        // Finds the shortest wait that is left: with 120 and 30 ms remaining the next look comes
        // in 30 ms, with 2 ms remaining the floor below makes it 10.
        if (remainingMs > hairMs)
            nextMs = std::min(nextMs, remainingMs);
        return remainingMs <= hairMs;
    });
    constexpr double shortestMs = 10;  // what is late by now may be so for a while
    _nextLook->setDelay(std::max(nextMs, shortestMs));
    // Restarted before the delivery, because deliver stops the timer again once nothing is held.
    _nextLook->restart();
    deliver(due);
}

void DelayEventDispatcher::dispatchAllEvent()
{
    // Hands over a copy, since deliver erases from _queuingDatas while it walks its argument.
    deliver(Proxies(_queuingDatas));
}

void DelayEventDispatcher::dispatchSelectedTypeEvent(int selectedDelayType)
{
    deliver(withAllBefore([&](const auto& held) { return held.delayType == selectedDelayType; }));
}

/// Those that are meant, and all that they have to follow.
template <class Predicate>
DelayEventDispatcher::Proxies DelayEventDispatcher::withAllBefore(Predicate isMeant) const
{
    Proxies found;
    // Goes from newest to oldest so that each find can pull in earlier ones. If C is meant, C
    // follows B and B follows A, it finds C, B, A and turns them round at the end.
    for (const auto& held : _queuingDatas | std::views::reverse) {
        const auto follows = [&](const auto& later) { return hasToFollow(*later->event, *held->event); };
        // isMeant is asked first and so sees each held event; deliverWhatIsDue needs that to work
        // out its next wait.
        if (isMeant(*held) || std::ranges::any_of(found, follows))
            found.push_back(held);
    }
    std::ranges::reverse(found);
    return found;
}

void DelayEventDispatcher::deliver(const Proxies& proxies)
{
    const auto self = share(this);
    for (const auto& proxy : proxies) {
        // Taken first: a listener that releases held events must not get this one again.
        const auto event = std::exchange(proxy->event, nullptr);
        // Erased before listeners run, so what is in the queue still has its event; dropEvents and
        // isHeld read the type without a check.
        std::erase(_queuingDatas, proxy);
        // Empty if a listener called earlier in this loop has already released or dropped this
        // one.
        if (event)
            dispatchEvent(event);
    }
    if (_queuingDatas.empty())
        _nextLook->stop();
}

void DelayEventDispatcher::dropAllEvent()
{
    drop([](const DelayEventProxy&) { return true; });
}

void DelayEventDispatcher::dropEvents(const QString& type)
{
    drop([&](const DelayEventProxy& held) { return held.event->type() == type; });
}

template <class Predicate>
void DelayEventDispatcher::drop(Predicate isMeant)
{
    std::erase_if(_queuingDatas, [&](const auto& held) {
        const bool goes = isMeant(*held);
        // Emptied as well as erased, because a running deliver may still have this proxy in its
        // own list and must skip it.
        if (goes)
            held->event.reset();
        return goes;
    });
}

bool DelayEventDispatcher::isHeld(const QString& type) const
{
    return std::ranges::any_of(_queuingDatas, [&](const auto& held) { return held->event->type() == type; });
}

}  // namespace aulivo
