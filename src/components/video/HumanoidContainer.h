#pragma once

#include "components/video/SeatSign.h"
#include "skins/SkinConst.h"

namespace aulivo {

/// The figure of a person whose camera is off.
class HumanoidContainer final : public SeatSign {
public:
    HumanoidContainer() : SeatSign({.sign = SkinConst::HumanoidSkin(), .share = 0.75, .stands = true}) {}
};

}  // namespace aulivo
