#include "runtime/display/Bitmap.h"

#include <QPainter>

namespace aulivo {

void Bitmap::setPixels(const QImage& pixels)
{
    _pixels = pixels;
    contentChanged();
}

void Bitmap::paintContent(QPainter& painter) const
{
    painter.setRenderHint(QPainter::SmoothPixmapTransform, _smoothing);
    painter.drawImage(contentBounds(), _pixels);
}

QRectF Bitmap::contentBounds() const
{
    return {0, 0, _pixels.deviceIndependentSize().width(), _pixels.deviceIndependentSize().height()};
}

}  // namespace aulivo
