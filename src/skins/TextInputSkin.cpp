#include "skins/TextInputSkin.h"

#include "runtime/kit/ControlState.h"
#include "skins/SkinConst.h"

namespace aulivo {

void TextInputSkin::createStates()
{
    const SkinClassSet skin = SkinConst::TextInputSkin();
    setStateNode(ControlState::up, skin.upClass.create());
    setStateNode(ControlState::down, skin.downClass.create());
    setStateNode(ControlState::focus, skin.downClass.create());
    setStateNode(ControlState::disabled, skin.disabledClass.create());
}

}  // namespace aulivo
