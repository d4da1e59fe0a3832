/*
 * Chains the tests of a check: each step makes its test through `prepare`, and the test's finish
 * event leads by `testFinished` to the next step, whatever the rank. A finished test is released
 * before its result is passed on, and `_isOver` is what stops the chain. Alongside, `beginStep`
 * books each step at its longest duration, from which a repeating timer works out the progress.
 * The streaming test counts as two steps, connecting and checking.
 */
#include "checker/network/CheckerConnectTestAction.h"

#include "checker/network/ConnectTesterActionEvent.h"
#include "checker/network/ConnectTesterActionProgressEvent.h"
#include "checker/network/DownSpeedTestAction.h"
#include "checker/network/HttpTestAction.h"
#include "checker/network/RtmpTestAction.h"
#include "checker/network/StreamingTestAction.h"
#include "runtime/time/Clock.h"

namespace aulivo {

using TestEvent = ConnectTesterActionEvent;

void CheckerConnectTestAction::initialize()
{
    CheckerCommonTestAction::initialize();
    _remainingTimeCalcTimer->addEventListener(Timer::timer, {this, &CheckerConnectTestAction::tellProgress});
}

// The tests

void CheckerConnectTestAction::run()
{
    _remainingTimeCalcTimer->start();
    prepare<RtmpTestAction>(TestEvent::DID_FINISH_RTMP_CONNECT_TEST, RtmpTestAction::MAX_CHECK_DURATION_SEC,
                            &CheckerConnectTestAction::runHttpTest)
        ->run();
}

void CheckerConnectTestAction::runHttpTest()
{
    prepare<HttpTestAction>(TestEvent::DID_FINISH_HTTP_CONNECT_TEST, HttpTestAction::MAX_CHECK_DURATION_SEC,
                            &CheckerConnectTestAction::runDownSpeedTest)
        ->run();
}

void CheckerConnectTestAction::runDownSpeedTest()
{
    prepare<DownSpeedTestAction>(TestEvent::DID_FINISH_DOWN_SPEED_TEST, DownSpeedTestAction::MAX_CHECK_DURATION_SEC,
                                 &CheckerConnectTestAction::runStreamingTest)
        ->run();
}

void CheckerConnectTestAction::runStreamingTest()
{
    const auto test =
        prepare<StreamingTestAction>(TestEvent::DID_FINISH_STREAMING_TEST,
                                     StreamingTestAction::MAX_CONNECT_DURATION_SEC, &CheckerConnectTestAction::finish);
    // Set before `run`, so that `finishTest` can reach the test from the moment it starts; the
    // local pointer keeps it alive should it finish inside `run` and be released.
    _streamingTest = test;
    test->addEventListener(TestEvent::WILL_START_STREAMING_TEST,
                           {this, &CheckerConnectTestAction::streamingTestStarted});
    test->run(_isReservedCancelTest);
}

void CheckerConnectTestAction::streamingTestStarted(ConnectTesterActionEvent& event)
{
    beginStep(StreamingTestAction::MAX_CHECK_DURATION_SEC());
    dispatchEvent(share(&event));
}

void CheckerConnectTestAction::finish()
{
    _isOver = true;
    _remainingTimeCalcTimer->stop();
    dispatchEvent(make<TestEvent>(TestEvent::DID_FINISH_ALL_CONNECT_TEST));
}

template <class Test>
std::shared_ptr<Test> CheckerConnectTestAction::prepare(const QString& finishEvent, int maxDurationSec, Step next)
{
    beginStep(maxDurationSec);
    const auto test = make<Test>();
    _test = test;
    test->addEventListener(finishEvent, {this, [this, next](TestEvent& event) { testFinished(event, next); }});
    return test;
}

void CheckerConnectTestAction::testFinished(TestEvent& event, Step next)
{
    // Released first, so that a listener that calls `finishTest` or `destroy` no longer meets the
    // finished test.
    releaseTest();
    dispatchEvent(share(&event));
    if (!_isOver)  // whoever heard of the result may have ended the check
        (this->*next)();
}

void CheckerConnectTestAction::releaseTest()
{
    _streamingTest = nullptr;
    if (const auto test = std::exchange(_test, nullptr)) {
        test->removeEventListenersOf(this);
        test->destroy();
    }
}

// The end before its time

void CheckerConnectTestAction::finishTest(bool isForce)
{
    // Unforced and before the streaming test, this is just a reservation, which `runStreamingTest`
    // hands over and `cancelFinishTest` can take back. Forced, the check ends at once, and a later
    // result starts no further test.
    _isReservedCancelTest = !isForce;
    if (const auto test = _streamingTest)  // the last one: the check ends with it
        test->finishTest(StreamingTestAction::RANK_BY_COUNTS, isForce ? QString() : CheckerUtil::CAUSE_DEACTIVE);
    else if (isForce)
        finish();
}

void CheckerConnectTestAction::destroy()
{
    _isOver = true;
    _remainingTimeCalcTimer->stop();
    releaseTest();
    CheckerCommonTestAction::destroy();
}

// How far it is

int CheckerConnectTestAction::totalCheckMaxDurationSec()
{
    // Must add up the same durations that the steps give to `beginStep`, or the progress wouldn't
    // end near 1.
    return RtmpTestAction::MAX_CHECK_DURATION_SEC + HttpTestAction::MAX_CHECK_DURATION_SEC +
           DownSpeedTestAction::MAX_CHECK_DURATION_SEC + StreamingTestAction::MAX_CONNECT_DURATION_SEC +
           StreamingTestAction::MAX_CHECK_DURATION_SEC();
}

void CheckerConnectTestAction::beginStep(int maxDurationSec)
{
    // The step that ends is booked in full, however short it was: after an HTTP test of 1 second,
    // its whole 4 seconds count as passed and the progress jumps ahead. The first call adds 0.
    _passedStepsSec += std::exchange(_currentStepSec, maxDurationSec);
    _currentStepStartTimeMsec = clock::uptimeMs();
}

void CheckerConnectTestAction::tellProgress()
{
    const double total = totalCheckMaxDurationSec();
    // With a total of 40 seconds, 10 booked and 2.5 into the step, passed is 12.5: progress
    // 0.3125, and 27 seconds left, cut from 27.5. A last step that overruns its share can push
    // these beyond 1 and below 0.
    const double passed = _passedStepsSec + (clock::uptimeMs() - _currentStepStartTimeMsec) / 1000.0;
    dispatchEvent(make<ConnectTesterActionProgressEvent>(ConnectTesterActionProgressEvent::CHANGE, passed / total,
                                                         static_cast<int>(total - passed)));
}

}  // namespace aulivo
