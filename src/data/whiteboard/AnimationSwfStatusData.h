#pragma once

#include "data/whiteboard/WhiteboardEventData.h"

namespace aulivo {

/// How far a slide's animation is.
class AnimationSwfStatusData final : public WhiteboardEventData {
public:
    explicit AnimationSwfStatusData(bool isPlaying = false, double position = 0)
        : WhiteboardEventData(0), isPlayingAnimation(isPlaying), animationPosition(position)
    {
    }

    const bool isPlayingAnimation;
    const double animationPosition;  ///< 0 to 1
};

}  // namespace aulivo
