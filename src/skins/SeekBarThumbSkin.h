#pragma once

#include "skins/SkinBase.h"
#include "skins/SkinConst.h"

namespace aulivo {

/// Dresses the thumb of the seek bar.
class SeekBarThumbSkin final : public SkinBase {
public:
    SeekBarThumbSkin() : SkinBase(SkinConst::VideoScrollKnobSkin(), false) {}
};

}  // namespace aulivo
