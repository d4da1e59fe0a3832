#pragma once

#include "skins/SkinBase.h"
#include "skins/SkinConst.h"

namespace aulivo {

/// Dresses the thumb of the seek bar, which lies a little lower than the bar's top.
class SeekBarThumbSkin final : public SkinBase {
public:
    SeekBarThumbSkin() : SkinBase(SkinConst::VideoScrollKnobSkin(), false) {}

    [[nodiscard]] QRectF layoutRect() const override { return {0, 6, width(), height()}; }
};

}  // namespace aulivo
