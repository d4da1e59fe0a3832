#include "support/waitFor.h"

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QTimer>

namespace aulivo::testing {

bool waitFor(const std::function<bool()>& condition, int timeoutMs)
{
    const QDeadlineTimer deadline(timeoutMs);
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

void letPass(int ms)
{
    const QDeadlineTimer end(ms);
    (void)waitFor([&] { return end.hasExpired(); }, ms);
}

}  // namespace aulivo::testing
