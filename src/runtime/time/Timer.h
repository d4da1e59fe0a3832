#pragma once

#include "runtime/time/Schedule.h"

namespace aulivo {

/// Dispatches "timer" after each period and "timerComplete" after the last. May be changed, stopped, restarted or
/// dropped in its own handlers. A timer that nobody holds any more is silent.
class Timer final : public EventSource {
public:
    static inline const QString timer = QStringLiteral("timer");
    static inline const QString timerComplete = QStringLiteral("timerComplete");

    explicit Timer(double delayMs, int repeatCount = 0);  ///< 0: for ever
    ~Timer() override;

    void start();  ///< nothing while it runs, nor after its last period until it is reset
    void stop();
    void reset();  ///< stops and counts from 0 again
    void restart();

    [[nodiscard]] bool isRunning() const { return _ticket != 0; }
    [[nodiscard]] int currentCount() const { return _currentCount; }
    [[nodiscard]] double delay() const { return _delayMs; }
    void setDelay(double ms);  ///< a running timer's period begins anew

private:
    void plan();
    void tick();

    double _delayMs;
    int _repeatCount;
    int _currentCount = 0;
    Schedule::Ticket _ticket = 0;
};

}  // namespace aulivo
