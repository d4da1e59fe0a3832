#pragma once

#include "data/whiteboard/WhiteboardEventData.h"
#include "data/wire.h"

namespace aulivo {

/// A pen line begins.
class LineInitData final : public WhiteboardEventData {
public:
    LineInitData(double id, Value style, QPointF point) : WhiteboardEventData(id), style(std::move(style)), point(point)
    {
    }

    static std::shared_ptr<LineInitData> create(const Value& message)  ///< of "data": [[weight, colour, alpha], point]
    {
        const auto start = wire::point(message["data"][1]);
        return start ? by<LineInitData>(message, message["data"][0], *start) : nullptr;
    }

    Value style;  ///< [weight, colour, alpha in per cent]
    QPointF point;

    // Without a style the line can't be seen
    [[nodiscard]] double lineweight() const { return style.isList() ? style[0].toNumber() : -1; }
    [[nodiscard]] double color() const { return style.isList() ? style[1].toNumber() : -1; }
    [[nodiscard]] double alpha() const { return (style.isList() ? style[2].toNumber() : -1) / 100; }
};

}  // namespace aulivo
