#include "whiteboard/drawing/DrawLayer.h"

namespace aulivo {

void DrawLayer::initLine(double size, QRgb color, double alpha, QPointF start)
{
    graphics().lineStyle(size, color, alpha);
    graphics().moveTo(start.x(), start.y());
    _end = start;
}

void DrawLayer::drawLine(QPointF point)
{
    graphics().lineTo(point.x(), point.y());
    lengthen(point - std::exchange(_end, point));
}

void DrawLayer::clear()
{
    graphics().clear();
}

}  // namespace aulivo
