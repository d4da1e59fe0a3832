/*
 * Gives schedules a clock that tests move by goOn and sleep, or that follows the machine's. Each
 * Source registers itself here and keeps the moment its schedule wants to be woken at; goOn jumps
 * there and runs what is due. While the machine is followed, _now is the offset added to its
 * clock.
 */
#include "support/PlayedTime.h"

#include <algorithm>
#include <optional>

#include "runtime/object/Singletons.h"
#include "runtime/time/Schedule.h"

namespace aulivo::testing {
namespace {

PlayedTime* present = nullptr;

}  // namespace

class PlayedTime::Source final : public TimeSource {
public:
    explicit Source(PlayedTime& time) : _time(time) { _time._source = this; }
    ~Source() override
    {
        if (_time._source == this)  // not when a newer schedule has begun
            _time._source = nullptr;
    }

    [[nodiscard]] double monotonicMs() const override { return _time.now(); }
    [[nodiscard]] double epochMs() const override
    {
        return _time._machine ? _time._machine->epochMs() : _time._epochAtStart + _time._now;
    }
    void wakeAt(double moment) override
    {
        wakeUp = moment;
        // The machine counts without the offset: with _now at 500, a wake-up at 800 is its 300.
        if (_time._machine)
            _time._machine->wakeAt(moment - _time._now);
    }
    void sleep() override
    {
        wakeUp.reset();
        if (_time._machine)
            _time._machine->sleep();
    }

    std::optional<double> wakeUp;

private:
    PlayedTime& _time;
};

PlayedTime::PlayedTime()
{
    present = this;
    setTimeSource([this] { return std::make_unique<Source>(*this); });
}

PlayedTime::~PlayedTime()
{
    setTimeSource({});
    present = nullptr;
    if (Singletons::exists<Schedule>())  // it runs by this time
        Singletons::forget(&Schedule::instance());
}

PlayedTime* PlayedTime::current()
{
    return present;
}

double PlayedTime::now() const
{
    const std::scoped_lock lock(_mutex);
    return _now + (_machine ? _machine->monotonicMs() : 0);
}

void PlayedTime::goTo(double moment)
{
    const std::scoped_lock lock(_mutex);
    // Time never runs backwards: at 50, a call with 30 leaves 50.
    _now = std::max(_now, moment);
}

bool PlayedTime::goOn(double until)
{
    if (!_source || !_source->wakeUp || *_source->wakeUp > until) {
        goTo(until);
        return false;
    }
    goTo(*_source->wakeUp);
    // Cleared before the calls run, so that a wake-up they plan is kept.
    _source->wakeUp.reset();
    Schedule::instance().runDue();
    return true;
}

void PlayedTime::sleep(double ms)
{
    goTo(_now + ms);
}

void PlayedTime::setWallClock(double epochMs)
{
    // Since epochMs() adds _now again, the clock shows the given time at this moment.
    _epochAtStart = epochMs - _now;
}

void PlayedTime::followMachine(bool follows)
{
    {
        // Read before locking, as now() takes the same mutex, and before _machine changes, so that
        // time doesn't jump.
        const double moment = now();
        const std::scoped_lock lock(_mutex);
        _now = moment;
        _machine = follows ? makeSystemTime() : nullptr;
    }
    // A wake-up planned earlier is unknown to the new machine clock.
    if (_machine && _source && _source->wakeUp)
        _machine->wakeAt(*_source->wakeUp - _now);
}

}  // namespace aulivo::testing
