/*
 * Starts the candidate ways to a server, one per call of `tryConnect`, and waits until each has
 * answered, then chooses one and describes them all. If none was reached, the round is repeated
 * with the next application name. Otherwise, or when the names run out, one event ends the run.
 */
#include "checker/network/ParallelProtocolCheckAction.h"

#include "checker/CheckerUtil.h"
#include "checker/network/ParallelCheckActionEvent.h"

namespace aulivo {

ParallelProtocolCheckAction::ParallelProtocolCheckAction(QString host, QString instanceName,
                                                         std::vector<ProtocolData> candidates,
                                                         QStringList applicationNames)
    : ProtocolCheckAction(std::move(host), std::move(instanceName), std::move(candidates),
                          applicationNames.isEmpty() ? DEFAULT_APP_NAMES : std::move(applicationNames))
{
}

/// For the next application.
void ParallelProtocolCheckAction::createConnectionArray()
{
    // Takes the name off the list, so each serves for one round. The list must not be empty here:
    // the constructor falls back on the defaults, and `finishedTry` checks before it calls.
    const QString application = _applicationNames.takeFirst();
    for (const ProtocolData& candidate : _protocolList) {
        const QString uri = candidate.uri(_url, application, _instanceName);
        _connectionArray.push_back(make<ProtocolConnectTester>(uri, candidate));
        _connectionArray.back()->onResult = {this, &ParallelProtocolCheckAction::resultTryListener};
    }
}

void ParallelProtocolCheckAction::tryConnect()
{
    if (_triedCount < _connectionArray.size())
        _connectionArray[_triedCount++]->tryConnect();
}

void ParallelProtocolCheckAction::resultTryListener(const ProtocolData& result)
{
    // Kept for the count: results come in the order in which the ways answer, so `finishedTry`
    // reads them from the testers again.
    _resultArray.push_back(result);
    if (_resultArray.size() == _connectionArray.size())
        finishedTry();
}

void ParallelProtocolCheckAction::finishedTry()
{
    // The round's state is cleared before anything else, since `createConnectionArray` and
    // `tryConnect` build the next round on it.
    _resultArray.clear();
    _triedCount = 0;
    std::vector<ProtocolData> results;  // in the order of the candidates
    for (const auto& tester : std::exchange(_connectionArray, {}))
        results.push_back(tester->resultData());

    const ProtocolData winner = choose(results);
    const bool isReached = !winner.protocol.isEmpty();
    // The results of a round that reached nothing are dropped here if another follows; the report
    // tells of the last round alone.
    if (!isReached && !_applicationNames.isEmpty()) {
        createConnectionArray();
        tryConnect();
        return;
    }
    _checkTimer->stop();
    QStringList details;
    for (const ProtocolData& result : results)
        details.append(describe(result));
    dispatchEvent(make<ParallelCheckActionEvent>(
        isReached ? ParallelCheckActionEvent::PROTOCOL_FIX : ParallelCheckActionEvent::PROTOCOL_ERROR, winner, _url,
        details));
}

QString ParallelProtocolCheckAction::describe(const ProtocolData& result)
{
    const QString way = (result.protocol + u':' + result.port).toUpper();
    if (result.isFailed())
        return CheckerUtil::getDetailedLabelWithCause(way, CheckerUtil::CAUSE_NG);
    const QString line =
        CheckerUtil::getDetailedLabelWithCause(way, QString::number(result.connectTime) + CheckerUtil::MSEC_STRING);
    // A time of 1999 gets the plain line, 2000 the warning as well.
    return result.connectTime < LOGICAL_WARNING_DURATION ? line : line + u' ' + CheckerUtil::CAUSE_WARNING;
}

/// The first way is the one that seminars go, so it need not be the fastest. None: an empty one.
ProtocolData ParallelProtocolCheckAction::choose(const std::vector<ProtocolData>& results)
{
    // Needs at least one result. With times of 1500 and 80 the first way wins; with 2500 and 300
    // the second does.
    if (results.front().connectTime < LOGICAL_WARNING_DURATION)
        return results.front();
    // If the fastest has failed, none is taken as reached, so a failed way must not have a lower
    // connectTime than a reached one.
    const auto fastest = std::ranges::min_element(results, {}, &ProtocolData::connectTime);
    return fastest->isFailed() ? ProtocolData() : *fastest;
}

}  // namespace aulivo
