/*
 * Builds a single half-transparent plate and registers that same node for six states, so whatever
 * is changed on it shows in all of them.
 */
#include "qstaff/ButtonSkin.h"

#include "runtime/kit/ControlState.h"
#include "ui/QZContainer.h"

namespace aulivo {

void ButtonSkin::createStates()
{
    using State = ControlState;
    const auto plate = make<QZContainer>();
    plate->setBackground(0x000000, 0.5);
    plate->setBackgroundBorder(1, 0xFFFFFF, 0.5);
    plate->setBackgroundCornerRadius(8);
    for (const QString& state :
         {State::up, State::focus, State::down, State::disabled, State::selected, State::disabledSelected})
        setStateNode(state, plate);
}

}  // namespace aulivo
