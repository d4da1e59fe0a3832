#include "runtime/display/Bitmap.h"

#include <QPainter>

#include "runtime/display/DevicePixels.h"
#include "runtime/display/shrink.h"

namespace aulivo {
namespace {

/// False, and nothing painted, when the picture isn't smaller there.
bool paintShrunk(QPainter& painter, const QRectF& bounds, const QImage& picture)
{
    if (!DevicePixels::areLevelWith(painter))
        return false;
    const DevicePixels device(painter);
    const QRectF area = device.map(bounds);
    const QRect place(area.topLeft().toPoint(), area.size().toSize().expandedTo({1, 1}));
    if (place.size() == picture.size() || place.size().boundedTo(picture.size()) != place.size())
        return false;
    const QRect seen = painter.hasClipping() ? place & painter.clipBoundingRect().toAlignedRect() : place;
    if (!seen.isEmpty())
        painter.drawImage(seen.topLeft(), shrink(picture, place.size(), seen.translated(-place.topLeft())));
    return true;
}

}  // namespace

void Bitmap::setPixels(const QImage& pixels)
{
    _pixels = pixels;
    contentChanged();
}

void Bitmap::paintContent(QPainter& painter) const
{
    if (_smoothing && paintShrunk(painter, contentBounds(), _pixels))
        return;
    painter.setRenderHint(QPainter::SmoothPixmapTransform, _smoothing);
    painter.drawImage(contentBounds(), _pixels);
}

QRectF Bitmap::contentBounds() const
{
    return {0, 0, _pixels.deviceIndependentSize().width(), _pixels.deviceIndependentSize().height()};
}

}  // namespace aulivo
