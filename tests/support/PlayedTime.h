#pragma once

#include <memory>
#include <mutex>

#include "support/Stillness.h"

namespace aulivo {

class TimeSource;

namespace testing {

/// The time of a test: all schedules run by it. It stands still until it is told to go on, and stays the same when the
/// client is closed and opened again.
class PlayedTime {
public:
    PlayedTime();
    ~PlayedTime();
    PlayedTime(const PlayedTime&) = delete;
    PlayedTime& operator=(const PlayedTime&) = delete;

    static PlayedTime* current();  ///< none outside of tests: the machine's clocks rule there

    [[nodiscard]] double now() const;
    /// Handles the events that have come. True once nothing moves any more, so that time may go on.
    [[nodiscard]] bool settle() { return _stillness.settle(); }
    bool goOn(double until);  ///< to the next planned call, which it runs; false when there is none until then
    void sleep(double ms);    ///< as the whole device does: nothing runs meanwhile, and what fell due is late
    void setWallClock(double epochMs);

    void followMachine(bool follows);  ///< the machine's clocks move it
    [[nodiscard]] bool followsMachine() const { return _machine != nullptr; }

private:
    class Source;

    void goTo(double moment);
    void planMachine();

    Source* _source = nullptr;  // of the present schedule, which owns it
    double _epochAtStart = 1'600'000'000'000;
    mutable std::mutex _mutex;             // for those who only ask for the time
    double _now = 1;                       // in a machine's time: when that began
    std::unique_ptr<TimeSource> _machine;  // while it moves this one
    Stillness _stillness;
};

}  // namespace testing
}  // namespace aulivo
