#pragma once

#include "data/whiteboard/WhiteboardEventData.h"
#include "data/wire.h"

namespace aulivo {

/// A text is written.
class TextDrawData final : public WhiteboardEventData {
public:
    static std::shared_ptr<TextDrawData> create(const Value& message)  ///< none for nothing
    {
        if (message.isNothing())
            return nullptr;
        auto written = by<TextDrawData>(message);
        written->text = wire::text(message["text"]);
        written->width = message["width"].toNumber();
        written->height = message["height"].toNumber();
        written->point = {message["xPos"].toNumber(), message["yPos"].toNumber()};
        written->size = message["size"].toNumber();
        written->color = message["color"].toNumber();
        return written;
    }

    QString text;
    double width = 0;
    double height = 0;
    QPointF point;
    double size = 0;  ///< a code: 1, 3, 4, 5, 7 or 9
    double color = 0;
};

}  // namespace aulivo
