#pragma once

#include "runtime/time/Timer.h"
#include "ui/QZContainer.h"

namespace aulivo {

class SkinnableComponent;

/// Dims a player while something is on its way, and long enough to be seen. It is there from the beginning.
class LoadingOverlay : public QZContainer {
public:
    void changeLogingStatus(bool loading);

    void layout() override;
    void destroy() override;

protected:
    void initialize() override;

private:
    static constexpr int AUTO_HIDE_DEFAULE_MILLISEC = 300;

    void hide();

    std::shared_ptr<SkinnableComponent> _spinner;
    std::shared_ptr<Timer> _delayedHideTimer = make<Timer>(AUTO_HIDE_DEFAULE_MILLISEC, 1);
    bool _isLoading = false;
};

}  // namespace aulivo
