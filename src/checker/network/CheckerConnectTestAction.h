#pragma once

#include "checker/network/CheckerCommonTestAction.h"

namespace aulivo {

class ConnectTesterActionEvent;
class StreamingTestAction;

/// Runs the tests of a network check one after the other, whatever their results, and passes on what they report.
/// Tells four times a second how far it is: each test has its share of the whole, by the time it may take.
class CheckerConnectTestAction final : public CheckerCommonTestAction {
public:
    static constexpr int REMAINING_TIME_CHECK_DURATION_MSEC = 250;

    void run();
    void finishTest(bool isForce);
    void cancelFinishTest() { _isReservedCancelTest = false; }
    void destroy() override;

protected:
    void initialize() override;

private:
    using Step = void (CheckerConnectTestAction::*)();

    void runHttpTest();
    void runDownSpeedTest();
    void runStreamingTest();
    void streamingTestStarted(ConnectTesterActionEvent& event);
    void finish();

    template <class Test>
    std::shared_ptr<Test> prepare(const QString& finishEvent, int maxDurationSec, Step next);
    void testFinished(ConnectTesterActionEvent& event, Step next);
    void releaseTest();
    void beginStep(int maxDurationSec);
    void tellProgress();
    [[nodiscard]] static int totalCheckMaxDurationSec();

    std::shared_ptr<CheckerCommonTestAction> _test;       // the running one
    std::shared_ptr<StreamingTestAction> _streamingTest;  // the same, when it is this one
    bool _isReservedCancelTest = false;
    bool _isOver = false;  // no further test begins

    std::shared_ptr<Timer> _remainingTimeCalcTimer = make<Timer>(REMAINING_TIME_CHECK_DURATION_MSEC);
    int _passedStepsSec = 0;  // what they might have taken
    int _currentStepSec = 0;  // likewise
    std::int64_t _currentStepStartTimeMsec = 0;
};

}  // namespace aulivo
