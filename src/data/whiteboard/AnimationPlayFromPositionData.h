/*
 * Reads the step and position at which an animation starts. Unlike records made through `by`, this
 * one takes no author from the message, so its id stays ALMIGHTY.
 */
#pragma once

#include "data/whiteboard/WhiteboardEventData.h"

namespace aulivo {

/// A slide's animation starts.
class AnimationPlayFromPositionData final : public WhiteboardEventData {
public:
    static std::shared_ptr<AnimationPlayFromPositionData> create(const Value& message)  ///< none for nothing
    {
        if (message.isNothing())
            return nullptr;
        auto start = make<AnimationPlayFromPositionData>();
        start->stepIndex = message["step"].toNumber();
        start->position = message["position"].toNumber();
        return start;
    }

    double stepIndex = 0;
    double position = 0;  ///< 0 to 1
};

}  // namespace aulivo
