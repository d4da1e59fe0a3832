#pragma once

#include "runtime/time/Timer.h"
#include "ui/QZContainer.h"

namespace aulivo {

class QZLabel;

/// Tells for four seconds that playback goes on where the viewer left it.
class OndemandResumeNotify final : public QZContainer {
public:
    void show();

    void layout() override;
    void destroy() override;

protected:
    void initialize() override;

private:
    void fadeOut();

    std::shared_ptr<QZLabel> _label;
    std::shared_ptr<Timer> _delayedHideTimer = make<Timer>(3500, 1);
};

}  // namespace aulivo
