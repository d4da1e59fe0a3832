#pragma once

namespace aulivo::testing {

/// Time by hand: while it lives, clocks, timers and frame ticks move only when the test says so.
class ManualTime {
public:
    explicit ManualTime(double epochMs = 1'600'000'000'000);
    ~ManualTime();
    ManualTime(const ManualTime&) = delete;
    ManualTime& operator=(const ManualTime&) = delete;

    void advance(double ms);  ///< runs everything that falls due on the way, each at its moment
    void sleep(double ms);    ///< nothing runs meanwhile; what fell due is late
    void nextFrame();
    void setWallClock(double epochMs);  ///< as people do, while time goes on
};

}  // namespace aulivo::testing
