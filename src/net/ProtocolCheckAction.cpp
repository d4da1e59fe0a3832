/*
 * Races connection testers against each other, one for each pair of application and candidate.
 * run() begins the first at once and the timer begins the others, until one succeeds or none is
 * left. Results gather in _resultArray, and once those begun have all answered, finishedTry()
 * dispatches the outcome.
 */
#include "net/ProtocolCheckAction.h"

#include <algorithm>

#include "net/ProtocolListParser.h"

namespace aulivo {

ProtocolCheckAction::ProtocolCheckAction(QString host, QString instanceName, std::vector<ProtocolData> candidates,
                                         QStringList applicationNames)
    : _url(std::move(host)),
      _instanceName(std::move(instanceName)),
      _protocolList(candidates.empty() ? ProtocolListParser::getProtocolTypeList() : std::move(candidates)),
      _applicationNames(std::move(applicationNames))
{
}

void ProtocolCheckAction::initialize()
{
    createConnectionArray();
    _checkTimer->addEventListener(Timer::timer, {this, &ProtocolCheckAction::tryConnect});
}

void ProtocolCheckAction::createConnectionArray()
{
    for (const QString& application : _applicationNames) {
        for (const ProtocolData& candidate : _protocolList) {
            const auto uri = candidate.uri(_url, application, _instanceName);
            _connectionArray.push_back(make<ProtocolConnectTester>(uri, candidate));
            _connectionArray.back()->onResult = {this, &ProtocolCheckAction::resultTryListener};
        }
    }
}

void ProtocolCheckAction::run()
{
    // With nothing to try, the error event still comes in a later turn, not within run().
    if (_connectionArray.empty()) {
        Schedule::instance().after(0, Callback<void()>(this, &ProtocolCheckAction::finishedTry));
        return;
    }
    // Must start before the first try: with a single tester, tryConnect() stops it again, and a
    // timer left running would keep a failure from ending the race.
    _checkTimer->start();
    tryConnect();
}

void ProtocolCheckAction::tryConnect()
{
    if (_triedCount < _connectionArray.size())
        _connectionArray[_triedCount++]->tryConnect();
    if (_triedCount == _connectionArray.size())
        _checkTimer->stop();
}

void ProtocolCheckAction::resultTryListener(const ProtocolData& result)
{
    _resultArray.push_back(result);
    if (!result.isFailed()) {
        // No more testers begin, and those under way get the best time so far, counted from their
        // own start. If one begun at 2000 ms is open when another reports 300, it has until 2300.
        _checkTimer->stop();
        const auto best = std::ranges::min(_resultArray, {}, &ProtocolData::connectTime);
        for (const auto& tester : _connectionArray)
            tester->failAfter(best.connectTime);  // who takes longer can't win any more
    }
    // _triedCount counts only testers that have begun, so the others aren't waited for.
    if (_resultArray.size() == _triedCount && !_checkTimer->isRunning())
        finishedTry();
}

void ProtocolCheckAction::finishedTry()
{
    const auto results = std::exchange(_resultArray, {});
    _connectionArray.clear();
    const auto fastest = std::ranges::min_element(results, {}, &ProtocolData::connectTime);
    if (fastest == results.end() || fastest->isFailed())
        dispatchEvent(make<ProtocolCheckActionEvent>(ProtocolCheckActionEvent::PROTOCOL_ERROR, _url));
    else
        dispatchEvent(make<ProtocolCheckActionEvent>(ProtocolCheckActionEvent::PROTOCOL_FIX, _url, *fastest));
}

}  // namespace aulivo
