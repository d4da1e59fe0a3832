#pragma once

#include "checker/CheckerResultData.h"
#include "runtime/event/EventSource.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

class CheckerConnectTestAction;
class ConnectTesterActionEvent;
class ConnectTesterActionProgressEvent;

/// Checks the user's network, one run at a time, as CheckerDefine says. Dispatches CheckerCoreEvents.
class CheckerCore final : public Singleton<CheckerCore, EventSource> {
public:
    using Singleton::Singleton;

    void run(int bandwidth, double liveBuffer, double ondemandBuffer, int durationMin);
    /// Ends the run with the results so far. Otherwise reserves that: the stability test ends, or is left out.
    void finishTest(bool isForce = true);
    void cancelFinishTest();  ///< the reserved end
    void destroy();           ///< ends the run without a word
    [[nodiscard]] bool isMeasuring() const { return _action != nullptr; }

    // As the user wants it; kept for the report
    [[nodiscard]] int checkBandwidth() const { return _checkBandwidth; }               ///< kbit per second
    [[nodiscard]] double checkLiveBuffer() const { return _checkLiveBuffer; }          ///< seconds
    [[nodiscard]] double checkOndemandBuffer() const { return _checkOndemandBuffer; }  ///< seconds
    [[nodiscard]] int checkMsecDuration() const { return _checkMinDuration * 60'000; }

    // What the first test has found for those behind it; empty: none
    QString normalStreamingServerUrl;
    QString cdnStreamingServerUrl;

private:
    void onProgress(const ConnectTesterActionProgressEvent& event);
    void onResult(const ConnectTesterActionEvent& event);
    void onStreamingTestStarted(const ConnectTesterActionEvent& event);
    void onFinished(const ConnectTesterActionEvent& event);

    int _checkBandwidth = 0;
    double _checkLiveBuffer = 0;
    double _checkOndemandBuffer = 0;
    int _checkMinDuration = 0;
    std::shared_ptr<CheckerResultData> _resultData;
    std::shared_ptr<CheckerConnectTestAction> _action;  // none while idle
};

}  // namespace aulivo
