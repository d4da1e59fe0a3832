/*
 * Tells the Stage that a window closes whenever the veil goes from visible to hidden.
 */
#include "account/QidHideSpinner.h"

#include "runtime/display/Stage.h"

namespace aulivo {

void QidHideSpinner::setVisible(bool visible)
{
    // Asked before the base class changes the state, so hiding twice tells the Stage once.
    if (!visible && isVisible())
        Stage::windowCloses(*this);
    SpinnerVeil::setVisible(visible);
}

}  // namespace aulivo
