#include "support/ManualTime.h"

#include <optional>

#include "runtime/time/Schedule.h"

namespace aulivo::testing {

struct ManualTime::Source final : TimeSource {
    explicit Source(double epoch) : epochAtStart(epoch) {}

    [[nodiscard]] double monotonicMs() const override { return nowMs; }
    [[nodiscard]] double epochMs() const override { return epochAtStart + nowMs; }
    void wakeAt(double moment) override { wakeUp = moment; }
    void sleep() override { wakeUp.reset(); }

    double epochAtStart;
    double nowMs = 1;
    std::optional<double> wakeUp;
};

ManualTime::ManualTime(double epochMs)
{
    auto source = std::make_unique<Source>(epochMs);
    _source = source.get();
    Schedule::instance().setTimeSource(std::move(source));
}

ManualTime::~ManualTime()
{
    Schedule::instance().setTimeSource(makeSystemTime());
}

void ManualTime::advance(double ms)
{
    const double until = _source->nowMs + ms;
    while (_source->wakeUp && *_source->wakeUp <= until) {
        _source->nowMs = std::max(_source->nowMs, *_source->wakeUp);
        _source->wakeUp.reset();
        Schedule::instance().runDue();
    }
    _source->nowMs = until;
}

void ManualTime::sleep(double ms)
{
    _source->nowMs += ms;
}

void ManualTime::setWallClock(double epochMs)
{
    _source->epochAtStart = epochMs - _source->nowMs;
}

void ManualTime::nextFrame()
{
    advance(Schedule::frameMs);
}

}  // namespace aulivo::testing
