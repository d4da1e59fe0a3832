/*
 * Switches a painter to the raw pixels of its device for as long as an object lives, and works out
 * places and sizes in those pixels. The constructor saves the painter's state and the destructor
 * restores it, so nested objects have to end in the reverse order of their making.
 */
#include "runtime/display/DevicePixels.h"

#include <QPainter>

#include "runtime/display/Stage.h"

namespace aulivo {

DevicePixels::DevicePixels(QPainter& painter) : _painter(painter), _before(painter.deviceTransform())
{
    _painter.save();
    _painter.resetTransform();
    const QTransform units = _painter.deviceTransform();
    // What remains after the reset is the scale of the device itself; if that is 2, scaling by 1/2
    // cancels it.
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
    if (!node.stage())
        return 1;
    double pixels = node.stage()->density();
    for (const Node* it = &node; it; it = it->parent())
        pixels *= it->scaleX();
    return pixels;
}

QRectF DevicePixels::map(const QRectF& rect) const
{
    const QRectF onDevice = _before.mapRect(rect);
    return {(onDevice.topLeft().toPoint() - _origin).toPoint(), onDevice.size()};
}

}  // namespace aulivo
