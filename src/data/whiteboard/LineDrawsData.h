#pragma once

#include <vector>

#include "data/whiteboard/WhiteboardEventData.h"
#include "data/wire.h"

namespace aulivo {

/// A pen line goes on.
class LineDrawsData : public WhiteboardEventData {
public:
    static std::shared_ptr<LineDrawsData> create(const Value& message)  ///< of "data": points
    {
        if (!message["data"].isList())
            return nullptr;
        auto line = by<LineDrawsData>(message);
        for (const Value& item : message["data"].items()) {
            const auto point = wire::point(item);
            if (!point)
                return nullptr;
            line->points.push_back(*point);
        }
        return line;
    }

    std::vector<QPointF> points;
};

}  // namespace aulivo
