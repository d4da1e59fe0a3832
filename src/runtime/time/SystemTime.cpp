#include <QDateTime>
#include <QElapsedTimer>
#include <QTimer>
#include <algorithm>
#include <cmath>

#include "runtime/time/Schedule.h"
#include "runtime/time/TimeSource.h"

namespace aulivo {
namespace {

class SystemTime final : public TimeSource {
public:
    SystemTime()
    {
        _sinceStart.start();
        _alarm.setSingleShot(true);
        _alarm.setTimerType(Qt::PreciseTimer);
        _alarm.callOnTimeout([] { Schedule::instance().runDue(); });
    }

    [[nodiscard]] double monotonicMs() const override { return static_cast<double>(_sinceStart.nsecsElapsed()) / 1e6; }
    [[nodiscard]] double epochMs() const override { return static_cast<double>(QDateTime::currentMSecsSinceEpoch()); }
    void wakeAt(double moment) override
    {
        _alarm.start(std::max(0, static_cast<int>(std::ceil(std::min(moment - monotonicMs(), 1e9)))));
    }
    void sleep() override { _alarm.stop(); }

private:
    QElapsedTimer _sinceStart;
    QTimer _alarm;
};

}  // namespace

std::unique_ptr<TimeSource> makeSystemTime()
{
    return std::make_unique<SystemTime>();
}

}  // namespace aulivo
