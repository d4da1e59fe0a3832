#pragma once

#include "checker/panels/CheckerPanel.h"
#include "ui/ProgressBar.h"

namespace aulivo {

/// A check is under way.
class CheckerMeasuringPanel final : public CheckerPanel {
public:
    [[nodiscard]] double progress() const { return _progressView->progress(); }
    void setProgress(double progress) { _progressView->setProgress(progress); }  ///< of 1
    void setRemainingTimeMessage(const QString& message);
    void setEnabbledForceStop(bool enabled);  ///< shows the button that ends the check

protected:
    void initialize() override;
    void fitParts() override;

private:
    std::shared_ptr<ProgressBar> _progressView;
    std::shared_ptr<QZLabel> _remainingTimeLabel;
    std::shared_ptr<PushButton> _stopAndShowResultButton;
};

}  // namespace aulivo
