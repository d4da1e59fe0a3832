#pragma once

#include "data/whiteboard/WhiteboardEventData.h"
#include "data/wire.h"

namespace aulivo {

/// A shape is drawn.
class ShapeDrawData final : public WhiteboardEventData {
public:
    enum Type : int {
        FILL_CIRCLE = 0,
        FILL_RECT = 1,
        LINE_CROSS = 2,
        FILL_TRIANGLE = 3,
        LINE_CIRCLE = 4,
        LINE_RECT = 5,
        LINE = 6,
        LINE_TRIANGLE = 7,
    };

    static std::shared_ptr<ShapeDrawData> create(const Value& message)  ///< none for nothing
    {
        if (message.isNothing())
            return nullptr;
        auto shape = by<ShapeDrawData>(message);
        shape->type = message["type"].toInt32();
        shape->width = message["width"].toNumber();
        shape->height = message["height"].toNumber();
        shape->point = {message["xPos"].toNumber(), message["yPos"].toNumber()};
        shape->color = message["color"].toNumber();
        shape->initType = message["func"].truth();
        return shape;
    }

    int type = FILL_CIRCLE;
    double width = 0;
    double height = 0;
    QPointF point;  ///< top left
    double color = 0;
    bool initType = false;  ///< begins a shape whose size follows
};

}  // namespace aulivo
