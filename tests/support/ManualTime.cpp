/*
 * Steers the PlayedTime that is current: the machine's clock is left out from construction to
 * destruction, and every method passes its step on to that object.
 */
#include "support/ManualTime.h"

#include "runtime/time/Schedule.h"
#include "support/PlayedTime.h"

namespace aulivo::testing {

ManualTime::ManualTime(double epochMs)
{
    PlayedTime::current()->followMachine(false);
    setWallClock(epochMs);
}

ManualTime::~ManualTime()
{
    PlayedTime::current()->followMachine(true);
}

void ManualTime::advance(double ms)
{
    const double until = PlayedTime::current()->now() + ms;
    // The end is fixed beforehand, and goOn() is repeated until it reports nothing more to do.
    while (PlayedTime::current()->goOn(until)) {
    }
}

void ManualTime::sleep(double ms)
{
    PlayedTime::current()->sleep(ms);
}

void ManualTime::setWallClock(double epochMs)
{
    PlayedTime::current()->setWallClock(epochMs);
}

void ManualTime::nextFrame()
{
    advance(Schedule::frameMs);
}

}  // namespace aulivo::testing
