/*
 * Carries queued packets as fast as a byte budget allows. earn turns passed time into budget,
 * fillQueue asks the senders in turn for packets, and carry uses both, delivers what is due and
 * plans its next run. The public calls only change state and leave the rest to carryOn, so that
 * callbacks run from the schedule and not inside send or giveTurns.
 */
#include "service/net/OneWay.h"

#include <algorithm>
#include <utility>

namespace aulivo::service {
namespace {

constexpr double stepMs = 10;

}  // namespace

void OneWay::setBytesPerSecond(std::optional<double> limit)
{
    // Credits the time so far at the old limit before the new one counts.
    earn();
    _bytesPerSecond = limit;
    carryOn(0);
}

bool OneWay::isFree() const
{
    return !_bytesPerSecond && _senders.empty() && _queue.empty() && _underway.empty();
}

void OneWay::giveTurns(const void* sender, std::function<Packet()> next)
{
    if (std::ranges::find(_senders, sender, &Sender::key) != _senders.end())
        return;
    _senders.push_back({sender, std::move(next)});
    carryOn(0);
}

void OneWay::send(Packet small)
{
    // Must come before the push: with an empty queue it clears the budget, so the packet can't use
    // time in which the line was idle.
    earn();
    _queuedBytes += small.bytes;
    _queue.push_back(std::move(small));
    carryOn(0);
}

void OneWay::carry()
{
    earn();
    const double now = Schedule::instance().now();
    for (fillQueue(); mayCarryNext(); fillQueue()) {
        Packet packet = std::move(_queue.front());
        _queue.pop_front();
        _queuedBytes -= packet.bytes;
        _mayCarry -= static_cast<double>(packet.bytes);
        _underway.push_back({now + (_bytesPerSecond ? _lengthMs : 0), std::move(packet.arrive)});
    }
    if (!_queue.empty() && *_bytesPerSecond > 0) {
        // A packet of 1000 bytes with a budget of 200 waits 16 ms at 50000 bytes per second.
        const double missing = static_cast<double>(_queue.front().bytes) - _mayCarry;
        carryOn(std::max(stepMs, missing / *_bytesPerSecond * 1000));
    }
    while (!_underway.empty() && _underway.front().atMs <= now) {
        const auto arrive = std::move(_underway.front().arrive);
        _underway.pop_front();
        arrive();
    }
    constexpr double laterMs = 1;  // less is this very moment, and may be again
    if (!_underway.empty())
        carryOn(std::max(laterMs, _underway.front().atMs - now));
}

void OneWay::carryOn(double afterMs)
{
    auto& schedule = Schedule::instance();
    const double moment = schedule.now() + afterMs;
    if (_next != 0 && _nextAtMs <= moment)
        return;
    schedule.cancel(_next);
    _nextAtMs = moment;
    _next = schedule.after(afterMs, [this] {
        // Cleared first, or carryOn would take the run in progress for one still to come.
        _next = 0;
        carry();
    });
}

/// While nothing waits, the line's time is lost.
void OneWay::earn()
{
    const double now = Schedule::instance().now();
    const double passedMs = now - std::exchange(_earnedAtMs, now);
    _mayCarry = _bytesPerSecond && !_queue.empty() ? _mayCarry + *_bytesPerSecond * passedMs / 1000 : 0;
}

bool OneWay::mayCarryNext() const
{
    return !_queue.empty() && (!_bytesPerSecond || _mayCarry >= static_cast<double>(_queue.front().bytes));
}

void OneWay::fillQueue()
{
    while (_queuedBytes < _mostQueued && !_senders.empty()) {
        Sender sender = std::move(_senders.front());
        _senders.pop_front();
        Packet packet = sender.next();
        // Whoever has nothing loses its place and must call giveTurns again; the others go to the
        // back.
        if (packet.bytes == 0)
            continue;
        _queuedBytes += packet.bytes;
        _queue.push_back(std::move(packet));
        _senders.push_back(std::move(sender));
    }
}

}  // namespace aulivo::service
