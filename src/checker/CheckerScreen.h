#pragma once

#include "app/Confirmation.h"
#include "checker/CheckerResultData.h"
#include "runtime/time/Timer.h"
#include "screens/HeaderScreen.h"

namespace aulivo {

class AMFGetCheckerInfoAction;
class AMFGetResultEvent;
class CheckerAdvancedStartPanel;
class CheckerCore;
class CheckerCoreEvent;
class CheckerDetailedResultPanel;
class CheckerFailedStartPanel;
class CheckerMeasuringPanel;
class CheckerPanel;
class CheckerStartPanel;
class CheckerSummaryResultPanel;

/// Where users find out whether their network is good enough for seminars. One screen, one check.
class CheckerScreen final : public HeaderScreen {
public:
    static constexpr int MIN_DURATION_MSEC = 120'000;  ///< so long the stability test can't be ended

    explicit CheckerScreen(QString fixedAMFdomain = {});  ///< empty: the user's own server, which can be changed here

    void layout() override;
    void destroy() override;

protected:
    void initialize() override;

    void onClickRightButton() override;
    void onClickLeftButton() override;
    void nApplicationBackButtonClickHandler() override { onClickLeftButton(); }
    void nApplicationDeactivateHandler() override;
    void nApplicationActivateHandler() override;

private:
    void createPanels();
    void show(std::shared_ptr<CheckerPanel> panel);
    [[nodiscard]] bool hasCheck() const;  ///< or its result, which would be lost

    void startCheck();
    void endCall();
    void onInfo(const AMFGetResultEvent& event);
    void onInfoFailed();
    [[nodiscard]] QString server() const;

    void onProgress(const CheckerCoreEvent& event);
    void allowStop();
    void onFinished(const CheckerCoreEvent& event);
    void showResult(const CheckerResultData& result);
    [[nodiscard]] static QStringList suggestionsFor(const CheckerResultData& result);
    void endCore();

    QString _fixedAmfUrl;
    std::shared_ptr<CheckerCore> _core;
    std::shared_ptr<AMFGetCheckerInfoAction> _amfAction;  // none unless the server is asked
    std::shared_ptr<Timer> _minDurationTimer = make<Timer>(MIN_DURATION_MSEC, 1);
    std::shared_ptr<Component> _changeAmfUrlButton;
    Confirmation _exitConfirm;

    std::shared_ptr<CheckerStartPanel> _startPanel;
    std::shared_ptr<CheckerAdvancedStartPanel> _advancedStartPanel;
    std::shared_ptr<CheckerFailedStartPanel> _failedStartPanel;
    std::shared_ptr<CheckerMeasuringPanel> _measuringPanel;
    std::shared_ptr<CheckerSummaryResultPanel> _summaryResultPanel;
    std::shared_ptr<CheckerDetailedResultPanel> _detailedResultPanel;
    std::shared_ptr<CheckerPanel> _currentPanel;
    std::shared_ptr<CheckerPanel> _lastPanel;  // the one shown before
};

}  // namespace aulivo
