#pragma once

#include "whiteboard/WhiteboardComponentModel.h"

namespace aulivo {

class AnimationSwfStatusData;

/// Base of the boards whose pages are all there from the beginning.
class StoredWhiteboardComponentModel : public WhiteboardComponentModel {
public:
    using WhiteboardComponentModel::WhiteboardComponentModel;

protected:
    /// The page before stays in sight until this one's picture has come. No image: none is awaited.
    /// Drawings may be none.
    void turnTo(const QString& image, const AnimationSwfStatusData& slide,
                const std::vector<std::shared_ptr<WhiteboardEventData>>& drawings);
};

}  // namespace aulivo
