#pragma once

#include "runtime/kit/ControlState.h"
#include "runtime/kit/Skin.h"
#include "skins/SkinConst.h"

namespace aulivo {

/// Dresses the track of the seek bar, the same in every state.
class SeekBarTrackSkin final : public Skin {
protected:
    void createStates() override
    {
        setStateNode(ControlState::up, SkinConst::VideoScrollBarBackSkin().upClass.create());
    }
};

}  // namespace aulivo
