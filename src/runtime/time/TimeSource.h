#pragma once

#include <functional>
#include <memory>

namespace aulivo {

/// Where the client's time comes from: the machine's clocks, or those of a test.
class TimeSource {
public:
    virtual ~TimeSource() = default;

    [[nodiscard]] virtual double monotonicMs() const = 0;  ///< since this source began; to be asked on any thread
    [[nodiscard]] virtual double epochMs() const = 0;
    /// Asks for one call of `Schedule::runDue` when the given moment of the monotonic clock has come; replaces the last
    /// wish.
    virtual void wakeAt(double monotonicMs) = 0;
    virtual void sleep() = 0;  ///< no wake-up is needed
};

/// The machine's clocks and Qt's event loop.
[[nodiscard]] std::unique_ptr<TimeSource> makeSystemTime();

/// What a new schedule runs by: the system's time, unless tests have put another one in place.
[[nodiscard]] std::unique_ptr<TimeSource> makeTimeSource();
void setTimeSource(std::function<std::unique_ptr<TimeSource>()> make);  ///< none brings the system's time back

}  // namespace aulivo
