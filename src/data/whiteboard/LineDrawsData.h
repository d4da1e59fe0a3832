/*
 * Reads several points of a pen line at once, all or none: a single item that isn't a list
 * discards the whole message, so a line never gets a silent gap. An empty list still gives a
 * record, one without points.
 */
#pragma once

#include <vector>

#include "data/whiteboard/WhiteboardEventData.h"
#include "data/wire.h"

namespace aulivo {

/// A pen line goes on.
class LineDrawsData : public WhiteboardEventData {
public:
    LineDrawsData(double id, std::vector<QPointF> points) : WhiteboardEventData(id), points(std::move(points)) {}

    static std::shared_ptr<LineDrawsData> create(const Value& message)  ///< of "data": points
    {
        if (!message["data"].isList())
            return nullptr;
        std::vector<QPointF> points;
        for (const Value& item : message["data"].items()) {
            const auto point = wire::point(item);
            if (!point)
                return nullptr;
            points.push_back(*point);
        }
        return by<LineDrawsData>(message, std::move(points));
    }

    std::vector<QPointF> points;
};

}  // namespace aulivo
