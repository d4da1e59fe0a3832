#include "whiteboard/drawing/DrawLayer.h"

namespace aulivo {

void DrawLayer::initLine(double size, QRgb color, double alpha, QPointF start)
{
    graphics().lineStyle(size, color, alpha);
    graphics().moveTo(start.x(), start.y());
    _end = start;
    _effortOfLength = alpha < 1 ? 1 : 0.2;  // one that shines through is painted in one piece
}

void DrawLayer::drawLine(QPointF point)
{
    graphics().lineTo(point.x(), point.y());
    addStep(point - std::exchange(_end, point), _effortOfLength);
}

void DrawLayer::clear()
{
    graphics().clear();
}

}  // namespace aulivo
