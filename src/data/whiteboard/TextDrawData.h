/*
 * Carries a text with its box, size and colour from a message's flat keys into one record.
 * `create` refuses only nothing; it doesn't check the single keys.
 */
#pragma once

#include "data/whiteboard/WhiteboardEventData.h"
#include "data/wire.h"

namespace aulivo {

/// A text is written.
class TextDrawData final : public WhiteboardEventData {
public:
    TextDrawData(double id, QString text, double width, double height, QPointF point, double size, double color)
        : WhiteboardEventData(id),
          text(std::move(text)),
          width(width),
          height(height),
          point(point),
          size(size),
          color(color)
    {
    }

    static std::shared_ptr<TextDrawData> create(const Value& message)  ///< none for nothing
    {
        if (message.isNothing())
            return nullptr;
        // wire::text cuts the text at limits::textLength and keeps a text that wasn't sent null,
        // apart from an empty one. The position comes from two keys here, not from a [x, y] list.
        return by<TextDrawData>(message, wire::text(message["text"]), message["width"].toNumber(),
                                message["height"].toNumber(),
                                QPointF(message["xPos"].toNumber(), message["yPos"].toNumber()),
                                message["size"].toNumber(), message["color"].toNumber());
    }

    QString text;
    double width;
    double height;
    QPointF point;
    double size;  ///< a code: 1, 3, 4, 5, 7 or 9
    double color;
};

}  // namespace aulivo
