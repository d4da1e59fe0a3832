#pragma once

#include "runtime/kit/ControlState.h"
#include "runtime/kit/Skin.h"
#include "skins/SkinConst.h"

namespace aulivo {

/// Dresses the part of the seek bar that was played, the same in every state.
class SeekBarFillSkin final : public Skin {
protected:
    void createStates() override { setStateNode(ControlState::up, SkinConst::VideoScrollBarSkin().upClass.create()); }
};

}  // namespace aulivo
