#pragma once

#include "runtime/time/Timer.h"

namespace aulivo {

/// Dispatches "timer" once a period without drifting: what was late or missed, as while the machine slept, is made up
/// for, ten a second.
class CountTimer final : public EventSource {
public:
    explicit CountTimer(int durationMs) : _durationMs(durationMs) {}

    void start();  ///< the periods begin anew
    void stop() { _poll->stop(); }

protected:
    void initialize() override;

private:
    void look();

    int _durationMs;
    std::int64_t _originTime = 0;  // of the period whose tick comes next
    std::shared_ptr<Timer> _poll = make<Timer>(100);
};

}  // namespace aulivo
