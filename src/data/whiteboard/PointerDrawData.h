#pragma once

#include "data/whiteboard/WhiteboardEventData.h"
#include "data/wire.h"

namespace aulivo {

/// A pointer moves.
class PointerDrawData final : public WhiteboardEventData {
public:
    static std::shared_ptr<PointerDrawData> create(const Value& message)  ///< of "data": point
    {
        const auto position = wire::point(message["data"]);
        if (!position)
            return nullptr;
        auto pointer = by<PointerDrawData>(message);
        pointer->point = *position;
        return pointer;
    }

    QPointF point;  ///< on the board, not zoomed
};

}  // namespace aulivo
