#include "support/waitFor.h"

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QTimer>

#include "support/PlayedTime.h"

namespace aulivo::testing {
namespace {

bool waitForMachine(const std::function<bool()>& condition, const QDeadlineTimer& deadline)
{
    QTimer wakeUp;  // else the loop would sleep past the deadline when nothing happens at all
    wakeUp.start(10);
    while (!condition()) {
        if (deadline.hasExpired())
            return false;
        QCoreApplication::processEvents(QEventLoop::AllEvents | QEventLoop::WaitForMoreEvents);
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }
    return true;
}

bool doesMachineRule()
{
    return !PlayedTime::current() || PlayedTime::current()->followsMachine();
}

}  // namespace

bool waitFor(const std::function<bool()>& condition, double timeoutMs)
{
    if (doesMachineRule())
        return waitForMachine(condition, QDeadlineTimer(static_cast<qint64>(timeoutMs)));
    PlayedTime& time = *PlayedTime::current();
    const double end = time.now() + timeoutMs;
    while (!condition()) {
        if (time.mayGoOn() && !time.goOn(end))
            return false;
    }
    return true;
}

void letPass(double ms)
{
    if (doesMachineRule()) {
        (void)waitForMachine([] { return false; }, QDeadlineTimer(static_cast<qint64>(ms)));
        return;
    }
    (void)waitFor([] { return false; }, ms);
}

}  // namespace aulivo::testing
