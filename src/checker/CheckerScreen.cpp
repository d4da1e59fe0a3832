/*
 * Leads the user through a network check, one panel at a time. A start button asks the server for
 * the check's settings; a usable answer fills CheckerDefine and starts CheckerCore, anything else
 * brings up the failure panel. The core's events then drive the measuring panel until the last one
 * brings the summary, from which the details can be opened. show() does the swapping, and the
 * visible buttons and the ways out follow from the current panel. endCall() and endCore() detach
 * the screen before they stop the request or the run, so neither can call back late.
 */
#include "checker/CheckerScreen.h"

#include "app/AmfUtil.h"
#include "app/Aulivo.h"
#include "app/BuildVersion.h"
#include "app/MobileLanguageManager.h"
#include "app/processing.h"
#include "checker/CheckerCore.h"
#include "checker/CheckerCoreEvent.h"
#include "checker/panels/CheckerAdvancedStartPanel.h"
#include "checker/panels/CheckerDetailedResultPanel.h"
#include "checker/panels/CheckerFailedStartPanel.h"
#include "checker/panels/CheckerMeasuringPanel.h"
#include "checker/panels/CheckerPanelEvent.h"
#include "checker/panels/CheckerStartPanel.h"
#include "checker/panels/CheckerSummaryResultPanel.h"
#include "core/StringUtils.h"
#include "core/TimeUtils.h"
#include "core/gateway/AMFGetCheckerInfoAction.h"
#include "core/gateway/AMFGetResultEvent.h"
#include "data/settings/CheckerDefine.h"
#include "runtime/kit/PushButton.h"
#include "screens/goToMainScreen.h"
#include "skins/Palette.h"
#include "ui/QZMobileApplication.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

CheckerScreen::CheckerScreen(QString fixedAMFdomain)
    : HeaderScreen({.title = "LABEL_HEADER_CHECKER"_text, .rightButtonVisible = true, .leftButtonVisible = true}),
      _fixedAmfUrl(std::move(fixedAMFdomain))
{
}

void CheckerScreen::initialize()
{
    HeaderScreen::initialize();
    setBackground(palette::page);
    _core = CheckerCore::getInstance();
    _minDurationTimer->addEventListener(Timer::timerComplete, {this, &CheckerScreen::allowStop});
    _changeAmfUrlButton = Aulivo::rootScreen()->services().settingsButton();
    _changeAmfUrlButton->containment = Containment::Uncontained;
    // The button goes in before any panel, because show() looks up its index to place the panels.
    mainContainer()->addChild(_changeAmfUrlButton);
    createPanels();
    show(_startPanel);
}

// The panels

void CheckerScreen::createPanels()
{
    using PanelEvent = CheckerPanelEvent;
    _startPanel = make<CheckerStartPanel>();
    _advancedStartPanel = make<CheckerAdvancedStartPanel>();
    _failedStartPanel = make<CheckerFailedStartPanel>(!_fixedAmfUrl.isEmpty());
    _measuringPanel = make<CheckerMeasuringPanel>();
    _summaryResultPanel = make<CheckerSummaryResultPanel>();
    _detailedResultPanel = make<CheckerDetailedResultPanel>();

    // Both start buttons lead to startCheck(). The bandwidth, buffers and duration are read from
    // the advanced panel either way, so its selection counts for the simple start too.
    _startPanel->addEventListener(PanelEvent::CLICKED_START_BUTTON, {this, &CheckerScreen::startCheck});
    _startPanel->addEventListener(PanelEvent::CLICKED_ADVANCED_MODE_BUTTON,
                                  {this, [this] { show(_advancedStartPanel); }});
    _advancedStartPanel->addEventListener(PanelEvent::CLICKED_START_BUTTON, {this, &CheckerScreen::startCheck});
    _measuringPanel->addEventListener(PanelEvent::CLICKED_FORCE_STOP_BUTTON, {this, [this] { _core->finishTest(); }});
    _summaryResultPanel->addEventListener(PanelEvent::CLICKED_SHOW_DETAILED_RESULT_BUTTON,
                                          {this, [this] { show(_detailedResultPanel); }});
}

// Taking the panel by value matters for show(_lastPanel): the copy is made before _lastPanel is
// overwritten.
void CheckerScreen::show(std::shared_ptr<CheckerPanel> panel)
{
    if (_currentPanel)
        mainContainer()->removeChild(_currentPanel.get());
    _lastPanel = std::exchange(_currentPanel, std::move(panel));
    // Inserting at the button's index moves the button up by one, so it stays above the panel: if
    // it was at 0, the panel gets 0 and the button 1.
    mainContainer()->addChildAt(_currentPanel, mainContainer()->childIndex(_changeAmfUrlButton.get()));

    leftButton()->setVisible(_currentPanel == _advancedStartPanel || _currentPanel == _failedStartPanel ||
                             _currentPanel == _detailedResultPanel);
    // Hidden with a fixed address, and from the measuring panel on, so the button can't change the
    // server beneath a check or its result.
    _changeAmfUrlButton->setVisible(_fixedAmfUrl.isEmpty() && !hasCheck());
    layout();
}

void CheckerScreen::layout()
{
    HeaderScreen::layout();
    // A layout can come before the first show(), when there is no panel to place yet.
    if (!_currentPanel)
        return;
    _currentPanel->setPosition(0, 0);
    _currentPanel->setSize(width(), containerHeight());
    const double margin = QZMobileUtil::optimizeSize(10);
    // The bottom right corner: with a width of 400, a button 40 wide and a margin of 10, x is 350.
    _changeAmfUrlButton->setPosition(width() - _changeAmfUrlButton->width() - margin,
                                     containerHeight() - _changeAmfUrlButton->height() - margin);
}

// The ways out

bool CheckerScreen::hasCheck() const
{
    return _currentPanel == _measuringPanel || _currentPanel == _summaryResultPanel ||
           _currentPanel == _detailedResultPanel;
}

void CheckerScreen::onClickRightButton()
{
    // Without a check to lose, leaving needs no question.
    if (!hasCheck())
        return goToMainScreen();
    QZMobileApplication::getInstance()->hidePopoverView();
    _exitConfirm.ask("CONFIRM_CHECKER_EXIT"_text, "LABEL_YES"_text, "LABEL_NO"_text, goToMainScreen);
}

// The device's back button comes here too, even where the left button is hidden. On the start
// panel it leaves the screen; on the measuring and summary panels it does nothing.
void CheckerScreen::onClickLeftButton()
{
    if (_currentPanel == _startPanel)
        goToMainScreen();
    else if (_currentPanel == _advancedStartPanel)
        show(_startPanel);
    else if (_currentPanel == _failedStartPanel)
        show(_lastPanel);
    else if (_currentPanel == _detailedResultPanel)
        show(_summaryResultPanel);
}

// What to check

QString CheckerScreen::server() const
{
    // Asked anew at each call: without a fixed address it is whatever was entered last.
    return _fixedAmfUrl.isEmpty() ? AmfUtil::lastInputAMFUrl() : _fixedAmfUrl;
}

void CheckerScreen::startCheck()
{
    // Drops a request still under way, so that two answers can't start the check twice.
    endCall();
    processing::show(ProcessingCauseType::GET_CHECKER_INFO, this);
    _amfAction = make<AMFGetCheckerInfoAction>();
    _amfAction->addEventListener(AMFGetResultEvent::SUCCESS, {this, &CheckerScreen::onInfo});
    _amfAction->addEventListener({AMFGetResultEvent::ERROR, AMFGetResultEvent::TIMEOUT},
                                 {this, &CheckerScreen::onInfoFailed});
    _amfAction->doAMF(AmfUtil::addCheckerAmfPath(server()));
}

void CheckerScreen::endCall()
{
    // Emptied first, so each request is stopped and its busy sign hidden just once, and a call
    // without a request does nothing.
    const auto action = std::exchange(_amfAction, nullptr);
    if (!action)
        return;
    // The listeners go before the stop, so nothing that forceStop() may send is taken for a
    // failure.
    action->removeEventListenersOf(this);
    action->forceStop();
    processing::hide(ProcessingCauseType::GET_CHECKER_INFO, this);
}

void CheckerScreen::onInfo(const AMFGetResultEvent& event)
{
    const Value info = event.data();
    // An answer that isn't a record counts as a failure, although the call itself succeeded.
    if (!info.isRecord())
        return onInfoFailed();
    endCall();
    // An address is registered only after it has given a usable answer, and a fixed one not at
    // all.
    if (_fixedAmfUrl.isEmpty())
        AmfUtil::registURL(server());
    // The instance has to be created from the answer before it is fetched and completed. The
    // report later reads the address and the version from it.
    CheckerDefine::createWithObject(info);
    const auto define = CheckerDefine::getInstance();
    define->amfURL = server();
    define->playerVersion = BuildVersion::getInstance()->version();

    // The core is a singleton that outlives this screen, so endCore() has to remove these again.
    // They are in place, and the measuring panel is up, before run(), so that events sent from
    // within it find both.
    _core->addEventListener(CheckerCoreEvent::DID_CHANGE_PROGRESS, {this, &CheckerScreen::onProgress});
    _core->addEventListener(CheckerCoreEvent::WILL_START_STREAMING_TEST,
                            {this, [this] { _minDurationTimer->restart(); }});
    _core->addEventListener(CheckerCoreEvent::DID_FINISH_ALL_TEST, {this, &CheckerScreen::onFinished});
    _measuringPanel->setProgress(0);
    // Stays disabled until the timer, started with the stability test, has run for 120'000 ms,
    // which is two minutes.
    _measuringPanel->setEnabbledForceStop(false);
    show(_measuringPanel);
    _core->run(_advancedStartPanel->selectedBandwidth(), _advancedStartPanel->selectedLiveBuffer(),
               _advancedStartPanel->selectedOndemandBuffer(), _advancedStartPanel->selectedMinDuration());
}

void CheckerScreen::onInfoFailed()
{
    endCall();
    show(_failedStartPanel);
}

// The check

void CheckerScreen::onProgress(const CheckerCoreEvent& event)
{
    // The event counts in seconds and the helper in milliseconds, so 125 is passed as 125'000. The
    // seconds are padded to two digits, 5 becoming 05.
    const Time rest = TimeUtils::getTimeObjFromMilliSecond(event.remainingTimeSec() * 1000);
    _measuringPanel->setProgress(event.progress());
    _measuringPanel->setRemainingTimeMessage(MobileLanguageManager::getValue(
        "LABEL_REMAINING_TIME"_text, {QString::number(rest.miniute), StringUtils::zeroPad(rest.second, 2)}));
}

void CheckerScreen::allowStop()
{
    _measuringPanel->setEnabbledForceStop(true);
}

void CheckerScreen::onFinished(const CheckerCoreEvent& event)
{
    // Otherwise the timer could still enable the stop button after a check that ended early.
    _minDurationTimer->stop();
    // This destroys the run while the core is still dispatching, which its onFinished() allows
    // for. The event shares the result, so showResult() can still read it.
    endCore();
    _measuringPanel->setProgress(1);
    showResult(*event.resultData());
}

void CheckerScreen::showResult(const CheckerResultData& result)
{
    // The total is GOOD, OK or NG, so the default means NG. Suggestions are worked out for OK
    // only.
    switch (result.totalRank()) {
    case CheckerUtil::RANK_GOOD: _summaryResultPanel->changeGoodResultState(); break;
    case CheckerUtil::RANK_OK: _summaryResultPanel->changeOkResultState(suggestionsFor(result)); break;
    default: _summaryResultPanel->changeNgResultState();
    }
    // Set now, since opening the details later only shows the panel.
    _detailedResultPanel->setDetailedResultMessage(result.detailedFullMessage());
    show(_summaryResultPanel);
}

// Gathers advice test by test, in the order of the report. The ranks GOOD, NG, OK and WARNING make
// a total of OK and give three texts: one each for HTTP, download speed and streaming. GOOD and
// NO_TEST add nothing, and neither does a WARNING of the first two tests.
QStringList CheckerScreen::suggestionsFor(const CheckerResultData& result)
{
    using namespace CheckerUtil;
    QStringList suggestions;
    const auto suggest = [&](bool isDue, Text text) {
        if (isDue)
            suggestions.append(text);
    };
    // Names both ranks, because <= RANK_WARNING would take in a test that was not run.
    const auto isPoor = [](int rank) { return rank == RANK_WARNING || rank == RANK_NG; };
    suggest(result.rtmpRank == RANK_OK, "LABEL_DESC_VPC_OK_CHECKER"_text);
    suggest(result.rtmpRank == RANK_NG, "LABEL_DESC_VPC_NG_CHECKER"_text);
    suggest(result.httpRank == RANK_NG, "LABEL_DESC_HTTP_NG_CHECKER"_text);
    suggest(result.downSpeedRank == RANK_OK, "LABEL_DESC_OK_CHECKER"_text);
    suggest(isPoor(result.downSpeedRank), "LABEL_DESC_NG_CHECKER"_text);
    suggest(result.streamRank == RANK_OK, "LABEL_SUGGEST_UNRECEIVE_CHECKER"_text);
    suggest(isPoor(result.streamRank), "LABEL_SUGGEST_REFRESH_CHECKER"_text);
    return suggestions;
}

void CheckerScreen::endCore()
{
    // Without a run destroy() returns at once, so this may be called at any time after
    // initialize().
    _core->removeEventListenersOf(this);
    _core->destroy();
}

// The application leaves the foreground, where phones let nothing stream

void CheckerScreen::nApplicationDeactivateHandler()
{
    // Not forced, so the end is only reserved and coming back in time can withdraw it. Nothing
    // happens while the core is idle.
    _core->finishTest(false);
}

void CheckerScreen::nApplicationActivateHandler()
{
    _core->cancelFinishTest();
}

void CheckerScreen::destroy()
{
    // The request and the run end first, so that their events can't reach panels already
    // destroyed.
    endCall();
    endCore();
    _minDurationTimer->stop();
    _exitConfirm.withdraw();
    // The container holds only the current panel, so the others have to be destroyed one by one.
    for (const auto& panel : std::initializer_list<std::shared_ptr<CheckerPanel>>{
             _startPanel, _advancedStartPanel, _failedStartPanel, _measuringPanel, _summaryResultPanel,
             _detailedResultPanel})
        panel->destroy();
    _changeAmfUrlButton->destroy();  // its window would stay open
    HeaderScreen::destroy();
}

}  // namespace aulivo
