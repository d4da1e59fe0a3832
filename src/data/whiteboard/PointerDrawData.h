#pragma once

#include "data/whiteboard/WhiteboardEventData.h"
#include "data/wire.h"

namespace aulivo {

/// A pointer moves.
class PointerDrawData final : public WhiteboardEventData {
public:
    PointerDrawData(double id, QPointF point) : WhiteboardEventData(id), point(point) {}

    static std::shared_ptr<PointerDrawData> create(const Value& message)  ///< of "data": point
    {
        const auto position = wire::point(message["data"]);
        return position ? by<PointerDrawData>(message, *position) : nullptr;
    }

    QPointF point;  ///< on the board, not zoomed
};

}  // namespace aulivo
