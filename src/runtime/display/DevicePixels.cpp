#include "runtime/display/DevicePixels.h"

#include <QPainter>

#include "runtime/display/Node.h"

namespace aulivo {

DevicePixels::DevicePixels(QPainter& painter) : _painter(painter), _before(painter.deviceTransform())
{
    _painter.save();
    _painter.resetTransform();
    const QTransform units = _painter.deviceTransform();
    _painter.scale(1 / units.m11(), 1 / units.m22());
    _origin = {units.dx(), units.dy()};
}

DevicePixels::~DevicePixels()
{
    _painter.restore();
}

bool DevicePixels::areLevelWith(const QPainter& painter)
{
    const QTransform toDevice = painter.deviceTransform();
    return toDevice.type() <= QTransform::TxScale && toDevice.m11() > 0 && toDevice.m22() > 0;
}

QSize DevicePixels::sizeOf(const QPainter& painter, const QRectF& rect)
{
    return painter.deviceTransform().mapRect(rect).size().toSize().expandedTo({1, 1});
}

double DevicePixels::perUnitOf(const Node& node)
{
    return node.stage() ? (node.toStage({1, 0}) - node.toStage({0, 0})).x() * _scaleOfStage : 1;
}

QRectF DevicePixels::map(const QRectF& rect) const
{
    const QRectF onDevice = _before.mapRect(rect);
    return {(onDevice.topLeft().toPoint() - _origin).toPoint(), onDevice.size()};
}

}  // namespace aulivo
