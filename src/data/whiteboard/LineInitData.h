#pragma once

#include "data/whiteboard/WhiteboardEventData.h"
#include "data/wire.h"

namespace aulivo {

/// A pen line begins.
class LineInitData final : public WhiteboardEventData {
public:
    static std::shared_ptr<LineInitData> create(const Value& message)  ///< of "data": [[weight, colour, alpha], point]
    {
        const auto start = wire::point(message["data"][1]);
        if (!start)
            return nullptr;
        auto line = by<LineInitData>(message);
        line->style = message["data"][0];
        line->point = *start;
        return line;
    }

    Value style;
    QPointF point;

    // Without a style the line can't be seen
    [[nodiscard]] double lineweight() const { return style.isList() ? style[0].toNumber() : -1; }
    [[nodiscard]] double color() const { return style.isList() ? style[1].toNumber() : -1; }
    [[nodiscard]] double alpha() const { return (style.isList() ? style[2].toNumber() : -1) / 100; }
};

}  // namespace aulivo
