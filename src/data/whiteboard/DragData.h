#pragma once

#include "data/whiteboard/WhiteboardEventData.h"
#include "data/wire.h"

namespace aulivo {

/// The zoomed page is moved.
class DragData final : public WhiteboardEventData {
public:
    DragData(double id, QPointF point) : WhiteboardEventData(id), point(point) {}

    static std::shared_ptr<DragData> create(const Value& message)  ///< of "result": point
    {
        const auto position = wire::point(message["result"]);
        return position ? by<DragData>(message, *position) : nullptr;
    }

    QPointF point;
};

}  // namespace aulivo
