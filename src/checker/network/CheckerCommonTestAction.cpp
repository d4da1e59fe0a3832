/*
 * Gives the network tests their one-shot connection timer and a common way to end: clean up, then
 * report.
 */
#include "checker/network/CheckerCommonTestAction.h"

#include "checker/network/ConnectTesterActionEvent.h"

namespace aulivo {

void CheckerCommonTestAction::initialize()
{
    _connectTimeoutTimer = make<Timer>(connectTimeoutDurationMsec(), 1);
    _connectTimeoutTimer->addEventListener(Timer::timerComplete, {this, [this] { connectTimeoutHandler(); }});
}

void CheckerCommonTestAction::finishWith(const QString& finishEvent, const QString& prefix, int rank,
                                         const QStringList& lines)
{
    // Clean-up goes first, so that the timeout is off before a listener, which may start the next
    // test, hears the result.
    destroy();
    dispatchEvent(make<ConnectTesterActionEvent>(finishEvent, rank, CheckerUtil::getSummaryStrFromRank(prefix, rank),
                                                 CheckerUtil::getDetailedStrFromPrefix(prefix, lines)));
}

}  // namespace aulivo
