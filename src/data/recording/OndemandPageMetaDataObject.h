#pragma once

#include "data/whiteboard/AnimationSwfStatusData.h"

namespace aulivo {

/// What a recorded page looks like at the start of each scene. All lists but the first have an item for each scene.
struct OndemandPageMetaDataObject {
    using Drawings = std::vector<std::shared_ptr<WhiteboardEventData>>;

    QString image;               ///< the path of what lies behind it; empty: nothing
    std::vector<Value> scale;    ///< [per cent, x, y] or empty
    std::vector<Drawings> tool;  ///< in the order of drawing
    std::vector<std::shared_ptr<AnimationSwfStatusData>> status;
};

}  // namespace aulivo
