#include "runtime/display/Bitmap.h"

#include <QPainter>

#include "runtime/display/paintPicture.h"

namespace aulivo {
void Bitmap::setPixels(const QImage& pixels)
{
    _pixels = pixels;
    contentChanged();
}

void Bitmap::paintContent(QPainter& painter) const
{
    if (_smoothing) {
        paintPicture(painter, contentBounds(), _pixels);
        return;
    }
    painter.setRenderHint(QPainter::SmoothPixmapTransform, false);
    painter.drawImage(contentBounds(), _pixels);
}

QRectF Bitmap::contentBounds() const
{
    return {0, 0, _pixels.deviceIndependentSize().width(), _pixels.deviceIndependentSize().height()};
}

}  // namespace aulivo
