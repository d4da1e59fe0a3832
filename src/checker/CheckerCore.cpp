/*
 * Runs one network check at a time and gathers what its tests report. run() stores the wishes,
 * begins an empty result and hands the work to an action, whose events come back here: progress
 * and the start of the stability test are passed on, test results are written into the result
 * object, and the end sends that object out. The action doubles as the state, since holding one
 * means measuring. destroy() lets go of it and so makes room for the next run.
 */
#include "checker/CheckerCore.h"

#include "checker/CheckerCoreEvent.h"
#include "checker/network/CheckerConnectTestAction.h"
#include "checker/network/ConnectTesterActionEvent.h"
#include "checker/network/ConnectTesterActionProgressEvent.h"

namespace aulivo {

using TestEvent = ConnectTesterActionEvent;

void CheckerCore::run(int bandwidth, double liveBuffer, double ondemandBuffer, int durationMin)
{
    // A call during a run changes nothing, not even the stored wishes.
    if (isMeasuring())
        return;
    _checkBandwidth = bandwidth;
    _checkLiveBuffer = liveBuffer;
    _checkOndemandBuffer = ondemandBuffer;
    _checkMinDuration = durationMin;
    // A new object for each run, so whoever still holds the former result keeps it unchanged.
    _resultData = make<CheckerResultData>();
    normalStreamingServerUrl.clear();
    cdnStreamingServerUrl.clear();

    // The local pointer keeps the action alive through run(), even if the check ends in there and
    // destroy() empties _action.
    const auto action = make<CheckerConnectTestAction>();
    _action = action;
    action->addEventListener(ConnectTesterActionProgressEvent::CHANGE, {this, &CheckerCore::onProgress});
    action->addEventListener({TestEvent::DID_FINISH_RTMP_CONNECT_TEST, TestEvent::DID_FINISH_HTTP_CONNECT_TEST,
                              TestEvent::DID_FINISH_DOWN_SPEED_TEST, TestEvent::DID_FINISH_STREAMING_TEST},
                             {this, &CheckerCore::onResult});
    action->addEventListener(TestEvent::WILL_START_STREAMING_TEST, {this, &CheckerCore::onStreamingTestStarted});
    action->addEventListener(TestEvent::DID_FINISH_ALL_CONNECT_TEST, {this, &CheckerCore::onFinished});
    action->run();
}

void CheckerCore::finishTest(bool isForce)
{
    // The copy keeps the action alive while it finishes, because its end event leads to destroy().
    if (const auto action = _action)
        action->finishTest(isForce);
}

void CheckerCore::cancelFinishTest()
{
    if (_action)
        _action->cancelFinishTest();
}

void CheckerCore::destroy()
{
    // Emptied before anything else, so isMeasuring() is false from here on and a nested call
    // returns at once.
    const auto action = std::exchange(_action, nullptr);
    if (!action)
        return;
    stopListening();
    action->destroy();
}

void CheckerCore::onProgress(const ConnectTesterActionProgressEvent& event)
{
    dispatchEvent(
        make<CheckerCoreEvent>(CheckerCoreEvent::DID_CHANGE_PROGRESS, event.progress(), event.remainingTimeSec()));
}

void CheckerCore::onResult(const ConnectTesterActionEvent& event)
{
    const auto take = [&](int& rank, QString& summary, QString& details) {
        rank = event.rank();
        summary = event.summary();
        details = event.details();
    };
    CheckerResultData& data = *_resultData;
    // The last branch needs no test: the listener is registered for four types only, which leaves
    // the stability test.
    if (event.type() == TestEvent::DID_FINISH_RTMP_CONNECT_TEST)
        take(data.rtmpRank, data.rtmpSummary, data.rtmpDetails);
    else if (event.type() == TestEvent::DID_FINISH_HTTP_CONNECT_TEST)
        take(data.httpRank, data.httpSummary, data.httpDetails);
    else if (event.type() == TestEvent::DID_FINISH_DOWN_SPEED_TEST)
        take(data.downSpeedRank, data.downSpeedSummary, data.downSpeedDetails);
    else
        take(data.streamRank, data.streamSummary, data.streamDetails);
}

void CheckerCore::onStreamingTestStarted(const ConnectTesterActionEvent& /*event*/)
{
    dispatchEvent(make<CheckerCoreEvent>(CheckerCoreEvent::WILL_START_STREAMING_TEST));
}

void CheckerCore::onFinished(const ConnectTesterActionEvent& /*event*/)
{
    const auto finished = _action;
    // _action is still set while the listeners hear this, so one that wants another run has to
    // call destroy() before run(). The comparison below then finds the new action and leaves it
    // alone.
    dispatchEvent(make<CheckerCoreEvent>(CheckerCoreEvent::DID_FINISH_ALL_TEST, 1, 0, _resultData));
    if (_action == finished)  // else whoever heard it has ended the run already
        destroy();
}

}  // namespace aulivo
