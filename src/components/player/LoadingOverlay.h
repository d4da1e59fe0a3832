#pragma once

#include "app/SpinnerVeil.h"
#include "runtime/time/Timer.h"

namespace aulivo {

/// Dims a player while something is on its way, but takes no touches: that may be long, and people want to go
/// elsewhere. It is there from the beginning, and then long enough to be seen.
class LoadingOverlay : public SpinnerVeil {
public:
    LoadingOverlay() : SpinnerVeil(0.7) {}

    void changeLogingStatus(bool loading);

    void destroy() override;

protected:
    void initialize() override;
    void showForAMoment();  ///< however soon it is no longer needed

private:
    static constexpr int AUTO_HIDE_DEFAULE_MILLISEC = 300;

    void hide();

    std::shared_ptr<Timer> _delayedHideTimer = make<Timer>(AUTO_HIDE_DEFAULE_MILLISEC, 1);
    bool _isLoading = false;
};

}  // namespace aulivo
