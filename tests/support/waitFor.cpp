/*
 * Runs the event loop until a condition holds or its time is up, by one of two clocks. With a
 * played time, waitFor() lets the process settle and then moves that time on towards the end;
 * without one, or when it follows the machine, waitForMachine() measures real time. letPass()
 * waits for something that never comes true.
 */
#include "support/waitFor.h"

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QElapsedTimer>
#include <QTimer>

#include "runtime/object/Error.h"
#include "support/PlayedTime.h"

namespace aulivo::testing {
namespace {

bool waitForMachine(const std::function<bool()>& condition, double timeoutMs)
{
    const QDeadlineTimer deadline(static_cast<qint64>(timeoutMs));
    QTimer wakeUp;  // else the loop would sleep past the deadline when nothing happens at all
    wakeUp.start(10);
    while (!condition()) {
        if (deadline.hasExpired())
            return false;
        QCoreApplication::processEvents(QEventLoop::AllEvents | QEventLoop::WaitForMoreEvents);
        // processEvents() leaves objects given to deleteLater() waiting.
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }
    return true;
}

}  // namespace

bool waitFor(const std::function<bool()>& condition, double timeoutMs)
{
    // Whatever the machine's speed is. Only what hangs takes so long, and then says so before ctest ends the program.
    constexpr double asLongAsItTakes = 5 * 60'000;
    PlayedTime* const time = PlayedTime::current();
    if (!time)
        return waitForMachine(condition, timeoutMs);
    if (time->followsMachine())
        return waitForMachine(condition, asLongAsItTakes);
    constexpr qint64 longestRestMs = 120'000;
    const double end = time->now() + timeoutMs;
    double moment = time->now();
    QElapsedTimer sinceThen;
    sinceThen.start();
    while (!condition()) {
        // Real time counts from the last change of the played one: two minutes at the same moment
        // mean that something hangs.
        if (time->now() != std::exchange(moment, time->now()))
            sinceThen.start();
        if (sinceThen.hasExpired(longestRestMs))
            throw Error("The test's time stands still, as something never comes to its end.");
        if (time->settle() && !time->goOn(end))
            return false;
    }
    return true;
}

void letPass(double ms)
{
    // waitFor() would wait five minutes instead of `ms` when the time follows the machine, so that
    // case goes past it.
    const auto never = [] { return false; };
    const bool doesMachineRule = !PlayedTime::current() || PlayedTime::current()->followsMachine();
    (void)(doesMachineRule ? waitForMachine(never, ms) : waitFor(never, ms));
}

}  // namespace aulivo::testing
