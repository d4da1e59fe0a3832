/*
 * Turns a shape type, a colour and a size into drawing commands. `draw` first picks a fill or a
 * line by type, then one switch lays the outline between the origin and the size. Filled and line
 * variants share their geometry there, and the helpers build the paths for triangles and crosses.
 */
#include "whiteboard/drawing/ShapeLayer.h"

#include "data/whiteboard/ShapeDrawData.h"

namespace aulivo {
namespace {

QPainterPath triangle(QSizeF size)
{
    QPainterPath path(QPointF(0, size.height()));
    path.lineTo(size.width(), size.height());
    path.lineTo(size.width() / 2, 0);
    path.closeSubpath();
    return path;
}

QPainterPath cross(QSizeF size)
{
    // An empty path starts at 0, 0, so the first diagonal needs no `moveTo`. The second one does:
    // without it a line up the right edge would be drawn instead.
    QPainterPath path;
    path.lineTo(size.width(), size.height());
    path.moveTo(0, size.height());
    path.lineTo(size.width(), 0);
    return path;
}

}  // namespace

void ShapeLayer::draw(QSizeF size)
{
    addStep({size.width(), size.height()}, 1);
    // Crosses, plain lines and unknown types count as not filled.
    const bool isFilled = _type == ShapeDrawData::FILL_CIRCLE || _type == ShapeDrawData::FILL_RECT ||
                          _type == ShapeDrawData::FILL_TRIANGLE;
    if (isFilled)
        graphics().beginFill(_color);
    else
        graphics().lineStyle(1, _color, 1, false, Graphics::LineScale::ScreenPixels);

    switch (_type) {
    case ShapeDrawData::FILL_CIRCLE:
    case ShapeDrawData::LINE_CIRCLE: graphics().drawEllipse(0, 0, size.width(), size.height()); break;
    case ShapeDrawData::FILL_RECT:
    case ShapeDrawData::LINE_RECT: graphics().drawRect(0, 0, size.width(), size.height()); break;
    case ShapeDrawData::FILL_TRIANGLE:
    case ShapeDrawData::LINE_TRIANGLE: graphics().drawPath(triangle(size)); break;
    case ShapeDrawData::LINE_CROSS: graphics().drawPath(cross(size)); break;
    case ShapeDrawData::LINE:
        graphics().moveTo(0, 0);
        graphics().lineTo(size.width(), size.height());
        break;
    default: break;  // a kind that we don't know
    }
}

void ShapeLayer::clear()
{
    graphics().clear();
}

}  // namespace aulivo
