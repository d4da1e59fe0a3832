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
    addTitle(Text::LABEL_TITLE_MEASURING_CHECKER);
    addText(Text::LABEL_DESC_MEASURING_CHECKER);
    _progressView = make<Component>();
    addPart(_progressView);
    _remainingTimeLabel = addText(Text::LABEL_REMAINING_TIME);
    _remainingTimeLabel->setText(_remainingTimeLabel->text().replace(u"{0}"_s, u"0"_s).replace(u"{1}"_s, u"0"_s));
    _stopAndShowResultButton =
        addButton(SkinConst::InterruptionButtonSkin(), CheckerPanelEvent::CLICKED_FORCE_STOP_BUTTON);
}

void CheckerMeasuringPanel::setProgress(double progress)
{
    _progress = std::clamp(progress, 0.03, 1.0);
    drawProgress();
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
    _progressView->setSize(std::min(optimizeSize(360), textWidth()), optimizeSize(24));
    drawProgress();
}

void CheckerMeasuringPanel::drawProgress()
{
    constexpr QRgb colour = 0x0199B1;
    const double length = _progressView->width();
    const double thickness = _progressView->height();
    Graphics& graphics = _progressView->graphics();
    graphics.clear();
    graphics.beginFill(colour);
    graphics.drawRoundRect(1, 1, length * _progress, thickness - 2, thickness, thickness);
    graphics.endFill();
    graphics.lineStyle(2, colour);
    graphics.drawRoundRect(0, 0, length, thickness, thickness, thickness);
}

}  // namespace aulivo
