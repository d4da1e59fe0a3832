/*
 * Shows a running check with a progress bar, the remaining time and a button to break it off.
 * Progress and time are set from outside, and the setters need the parts that initialize() makes.
 */
#include "checker/panels/CheckerMeasuringPanel.h"

#include "app/MobileLanguageManager.h"
#include "app/parts.h"
#include "checker/panels/CheckerPanelEvent.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

using QZMobileUtil::optimizeSize;

void CheckerMeasuringPanel::initialize()
{
    CheckerPanel::initialize();
    addTitle("LABEL_TITLE_MEASURING_CHECKER"_text);
    addText("LABEL_DESC_MEASURING_CHECKER"_text);
    constexpr QRgb colour = 0x0199B1;
    _progressView = make<ProgressBar>(colour, colour);
    addPart(_progressView);
    _remainingTimeLabel = addText("LABEL_REMAINING_TIME"_text);
    // Fills both places of the text with 0 until a real time is set.
    _remainingTimeLabel->setText(MobileLanguageManager::getValue("LABEL_REMAINING_TIME"_text, {u"0"_s, u"0"_s}));
    _stopAndShowResultButton =
        addButton(SkinConst::InterruptionButtonSkin(), CheckerPanelEvent::CLICKED_FORCE_STOP_BUTTON);
}

void CheckerMeasuringPanel::setRemainingTimeMessage(const QString& message)
{
    _remainingTimeLabel->setText(message);
    layout();
}

void CheckerMeasuringPanel::setEnabbledForceStop(bool enabled)
{
    _stopAndShowResultButton->setVisible(enabled);
    layout();
}

void CheckerMeasuringPanel::fitParts()
{
    // The bar is at most 360 design units wide, less where the text column is narrower.
    _progressView->setSize(std::min(optimizeSize(360), textWidth()), optimizeSize(24));
}

}  // namespace aulivo
