/*
 * Raises a veil when loading is reported or showForAMoment() is called, and lowers it through
 * hide() once neither the loading flag nor the timer holds it up.
 */
#include "components/player/LoadingOverlay.h"

#include "app/parts.h"

namespace aulivo {

void LoadingOverlay::initialize()
{
    SpinnerVeil::initialize();
    setPointerEnabled(false);
    setPointerChildrenEnabled(false);
    spinner()->setFilters({parts::glow()});
    _delayedHideTimer->addEventListener(Timer::timerComplete, {this, &LoadingOverlay::hide});
    showForAMoment();
}

void LoadingOverlay::destroy()
{
    _delayedHideTimer->stop();
    removeAllChildren();
    SpinnerVeil::destroy();
}

void LoadingOverlay::changeLogingStatus(bool loading)
{
    _isLoading = loading;
    if (!loading)
        return hide();
    setVisible(true);
}

void LoadingOverlay::showForAMoment()
{
    setVisible(true);
    if (_delayedHideTimer->isRunning())
        return;
    _delayedHideTimer->restart();
}

void LoadingOverlay::hide()
{
    // If loading ends 100 ms into the timer's 300, this does nothing, and the timer's completion
    // calls again.
    if (!_isLoading && !_delayedHideTimer->isRunning())
        setVisible(false);
}

}  // namespace aulivo
