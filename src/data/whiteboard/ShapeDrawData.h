/*
 * Carries a shape's kind, box and colour from a message's flat keys into one record. `create`
 * refuses only nothing; it doesn't check the single keys.
 */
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

    ShapeDrawData(double id, int type, double width, double height, QPointF point, double color, bool isInit = false)
        : WhiteboardEventData(id),
          type(type),
          width(width),
          height(height),
          point(point),
          color(color),
          initType(isInit)
    {
    }

    static std::shared_ptr<ShapeDrawData> create(const Value& message)  ///< none for nothing
    {
        if (message.isNothing())
            return nullptr;
        // For example, type 5 with xPos 10, yPos 20, width 30 and height 40 gives a LINE_RECT from
        // (10, 20) to (40, 60), and a true "func" sets initType.
        return by<ShapeDrawData>(message, message["type"].toInt32(), message["width"].toNumber(),
                                 message["height"].toNumber(),
                                 QPointF(message["xPos"].toNumber(), message["yPos"].toNumber()),
                                 message["color"].toNumber(), message["func"].truth());
    }

    // The message's number, unchecked: it may be one that Type doesn't have.
    int type;
    double width;
    double height;
    QPointF point;  ///< top left
    double color;
    bool initType;  ///< begins a shape whose size follows
};

}  // namespace aulivo
