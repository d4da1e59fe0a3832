#pragma once

#include "components/video/SeatSign.h"
#include "skins/SkinConst.h"

namespace aulivo {

/// The user wants no video.
class VideoUnreceiveContainer final : public SeatSign {
public:
    VideoUnreceiveContainer() : SeatSign({.sign = SkinConst::VideoMuteSkin(), .share = 0.6}) {}
};

}  // namespace aulivo
