#pragma once

#include "checker/panels/CheckerPanel.h"

namespace aulivo {

/// A check is under way.
class CheckerMeasuringPanel final : public CheckerPanel {
public:
    [[nodiscard]] double progress() const { return _progress; }
    void setProgress(double progress);  ///< of 1; a little is always shown
    void setRemainingTimeMessage(const QString& message);
    void setEnabbledForceStop(bool enabled);  ///< shows the button that ends the check

protected:
    void initialize() override;
    void fitParts() override;

private:
    void drawProgress();

    std::shared_ptr<Component> _progressView;
    std::shared_ptr<QZLabel> _remainingTimeLabel;
    std::shared_ptr<PushButton> _stopAndShowResultButton;
    double _progress = 0.03;
};

}  // namespace aulivo
