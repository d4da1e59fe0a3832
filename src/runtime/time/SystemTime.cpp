#include <QDateTime>
#include <QTimer>
#include <algorithm>
#include <chrono>
#include <cmath>
#include <ctime>

#include "runtime/time/Schedule.h"
#include "runtime/time/TimeSource.h"

namespace aulivo {
namespace {

/// Goes on while the machine sleeps, as everybody else does.
double steadyMs()
{
#ifdef CLOCK_BOOTTIME  // where the usual clock stands still then
    timespec time = {};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
#else
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now().time_since_epoch()).count();
#endif
}

class SystemTime final : public TimeSource {
public:
    SystemTime()
    {
        _alarm.setSingleShot(true);
        _alarm.setTimerType(Qt::PreciseTimer);
        _alarm.callOnTimeout([] { Schedule::instance().runDue(); });
    }

    [[nodiscard]] double monotonicMs() const override { return steadyMs() - _beganMs; }
    [[nodiscard]] double epochMs() const override { return static_cast<double>(QDateTime::currentMSecsSinceEpoch()); }
    void wakeAt(double moment) override
    {
        _alarm.start(std::max(0, static_cast<int>(std::ceil(std::min(moment - monotonicMs(), 1e9)))));
    }
    void sleep() override { _alarm.stop(); }

private:
    double _beganMs = steadyMs();
    QTimer _alarm;
};

}  // namespace

std::unique_ptr<TimeSource> makeSystemTime()
{
    return std::make_unique<SystemTime>();
}

}  // namespace aulivo
