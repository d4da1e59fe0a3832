#pragma once

#include "data/whiteboard/WhiteboardEventData.h"
#include "data/wire.h"

namespace aulivo {

/// The zoomed page is moved.
class DragData final : public WhiteboardEventData {
public:
    static std::shared_ptr<DragData> create(const Value& message)  ///< of "result": point
    {
        const auto position = wire::point(message["result"]);
        if (!position)
            return nullptr;
        auto drag = by<DragData>(message);
        drag->point = *position;
        return drag;
    }

    QPointF point;
};

}  // namespace aulivo
