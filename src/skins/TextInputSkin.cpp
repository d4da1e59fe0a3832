/*
 * Builds one picture node for each control state of a text input, shifted so that the extra size
 * of the skin lies evenly around the control.
 */
#include "skins/TextInputSkin.h"

#include "runtime/kit/ControlState.h"
#include "skins/SkinConst.h"

namespace aulivo {

void TextInputSkin::createStates()
{
    const SkinClassSet skin = SkinConst::TextInputSkin();
    const auto add = [this](const QString& state, const SkinImage& look) {
        const auto node = look.create();
        // With offsets of 10 and 2 the node sits at (-5, -1).
        node->setPosition(-widthOffset / 2, -heightOffset / 2);  // as much larger on each side
        setStateNode(state, node);
    };
    add(ControlState::up, skin.upClass);
    add(ControlState::down, skin.downClass);
    add(ControlState::focus, skin.downClass);
    add(ControlState::disabled, skin.disabledClass);
}

}  // namespace aulivo
