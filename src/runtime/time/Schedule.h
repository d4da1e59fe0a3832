#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <vector>

#include "runtime/event/EventSource.h"
#include "runtime/time/TimeSource.h"

namespace aulivo {

/// Everything that happens later on the event thread: timers, frame ticks and calls for the next turn or frame.
/// Dispatches "enterFrame" 60 times a second while somebody listens, whether or not anything is painted.
class Schedule final : public EventSource {
public:
    using Call = std::function<void()>;
    using Ticket = std::uint64_t;  ///< 0: none

    static Schedule& instance();

    /// Runs the call after so many milliseconds, never inside the present handler. Less than one means the next turn.
    Ticket after(double ms, Call call);
    void cancel(Ticket ticket);
    /// Runs the call at the next frame, behind all that is due before it; also when its caller is gone by then.
    void onNextFrame(Call call);

    [[nodiscard]] double now() const { return _time->monotonicMs(); }
    [[nodiscard]] double epochMs() const { return _time->epochMs(); }

    void runDue();                                                            ///< called by the time source
    [[nodiscard]] std::size_t plannedCalls() const { return _calls.size(); }  ///< to see that nobody keeps planning

    static constexpr double frameMs = 1000.0 / 60;
    static inline const QString enterFrame = QStringLiteral("enterFrame");

protected:
    void eventListenerAdded(const QString& type) override;

private:
    using Moment = std::pair<double, Ticket>;  // calls that are due together run in the order of planning

    bool runDueCalls();
    void runFrame();
    void planFrame();
    void planWakeUp();

    std::unique_ptr<TimeSource> _time = makeTimeSource();
    std::map<Moment, Call> _calls;
    std::map<Ticket, double> _dueTimes;
    std::vector<Call> _frameCalls;
    std::optional<double> _nextFrame;
    Ticket _lastTicket = 0;
};

}  // namespace aulivo
