#include "runtime/time/Schedule.h"

#include <algorithm>
#include <cmath>

#include "runtime/object/Singletons.h"
#include "runtime/object/UncaughtErrors.h"

namespace aulivo {

Schedule& Schedule::instance()
{
    return *Singletons::get<Schedule>([] { return make<Schedule>(); });
}

Schedule::Ticket Schedule::after(double ms, Call call)
{
    const Moment moment(now() + (ms >= 1 ? ms : 0), ++_lastTicket);
    _calls.emplace(moment, std::move(call));
    _dueTimes.emplace(moment.second, moment.first);
    planWakeUp();
    return moment.second;
}

void Schedule::cancel(Ticket ticket)
{
    // Taken out before it ends: what it holds may cancel other calls as it goes.
    if (const auto due = _dueTimes.extract(ticket))
        const auto dropped = _calls.extract({due.mapped(), ticket});
}

void Schedule::onNextFrame(Call call)
{
    _frameCalls.push_back(std::move(call));
    planFrame();
}

void Schedule::runDue()
{
    const auto self = share(this);
    // A frame waits for what was planned for the turn before it, also by the calls of this very turn: screens leave
    // that way before the next one is pushed. Bounded, so that a call that always plans another cannot stop the frames.
    constexpr int rounds = 8;
    for (int round = 0; round < rounds && runDueCalls(); ++round) {
    }
    if (_nextFrame && *_nextFrame <= now())
        runFrame();
    planWakeUp();
}

bool Schedule::runDueCalls()
{
    const double until = now();
    const Ticket newest = _lastTicket;
    const auto isFromBefore = [newest](const auto& planned) { return planned.first.second <= newest; };
    bool ran = false;
    while (true) {
        const auto end = _calls.upper_bound({until, newest});
        const auto next = std::find_if(_calls.begin(), end, isFromBefore);
        if (next == end)
            return ran;
        _dueTimes.erase(next->first.second);
        const auto planned = _calls.extract(next);
        UncaughtErrors::guard(planned.mapped());
        ran = true;
    }
}

void Schedule::runFrame()
{
    const double begun = *_nextFrame;
    _nextFrame.reset();
    const auto calls = std::exchange(_frameCalls, {});
    dispatchEvent(enterFrame);
    for (const Call& call : calls)
        UncaughtErrors::guard(call);
    if (!_frameCalls.empty() || hasEventListener(enterFrame))
        _nextFrame = std::max(begun + frameMs, now());  // late frames are skipped, not made up for
}

void Schedule::eventListenerAdded(const QString& type)
{
    if (type == enterFrame)
        planFrame();
}

void Schedule::planFrame()
{
    if (_nextFrame)
        return;
    // On a steady grid, whenever somebody begins to listen.
    _nextFrame = (std::floor(now() / frameMs) + 1) * frameMs;
    planWakeUp();
}

void Schedule::planWakeUp()
{
    std::optional<double> next = _nextFrame;
    if (!_calls.empty())
        next = std::min(next.value_or(INFINITY), _calls.begin()->first.first);
    if (next)
        _time->wakeAt(*next);
    else
        _time->sleep();
}

}  // namespace aulivo
