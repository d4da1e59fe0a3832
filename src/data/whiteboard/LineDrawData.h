#pragma once

#include "data/whiteboard/WhiteboardEventData.h"
#include "data/wire.h"

namespace aulivo {

/// A pen line goes on by one point.
class LineDrawData final : public WhiteboardEventData {
public:
    LineDrawData(double id, QPointF point) : WhiteboardEventData(id), point(point) {}

    static std::shared_ptr<LineDrawData> create(const Value& message)  ///< of "data": point
    {
        const auto next = wire::point(message["data"]);
        return next ? by<LineDrawData>(message, *next) : nullptr;
    }

    QPointF point;
};

}  // namespace aulivo
