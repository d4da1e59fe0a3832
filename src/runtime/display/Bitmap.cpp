/*
 * Paints a picture, scaled down ahead of time where doing so during painting would take long.
 * paintContent() starts that work on PictureThread, and its result triggers another paint.
 */
#include "runtime/display/Bitmap.h"

#include <QPainter>

#include "runtime/display/DevicePixels.h"
#include "runtime/display/paintPicture.h"
#include "runtime/display/shrink.h"
#include "runtime/media/pictures/PictureThread.h"

namespace aulivo {

void Bitmap::setPixels(const QImage& pixels, const QImage& shrunk)
{
    _pixels = pixels;
    _shrunk = shrunk;
    // Forgetting the pending size lets the next paint ask again for the new pixels, even at the
    // same size.
    _shrinking.reset();
    contentChanged();
}

void Bitmap::paintContent(QPainter& painter) const
{
    const QSize size = DevicePixels::sizeOf(painter, contentBounds());
    const bool isForLater = stage() && takesLongToShrink(_pixels, size);
    if (_smoothing && !isForLater) {
        paintPicture(painter, contentBounds(), _pixels);
        return;
    }
    if (_smoothing && size != _shrunk.size())
        shrinkTo(size);
    // Until the right size is ready, an earlier shrunk picture is stretched to fit; without one,
    // the full pixels are drawn below.
    if (_smoothing && !_shrunk.isNull()) {
        paintPicture(painter, contentBounds(), _shrunk);
        return;
    }
    painter.setRenderHint(QPainter::SmoothPixmapTransform, _smoothing);
    painter.drawImage(contentBounds(), _pixels);
}

void Bitmap::shrinkTo(QSize size) const
{
    // Repeated paints at one size must not start the same work again.
    if (_shrinking && *_shrinking == size)
        return;
    _shrinking = std::make_shared<QSize>(size);
    const auto self = std::const_pointer_cast<Bitmap>(share(this));
    const Callback<void(const QImage&)> done(self.get(), [self = self.get()](const QImage& shrunk) {
        self->_shrunk = shrunk;
        self->_shrinking.reset();
        self->contentChanged(self->contentBounds());
    });
    // The job holds its own QImage, so a later setPixels() does not change what it reads.
    PictureThread::run<QImage>(
        _shrinking, [pixels = _pixels, size] { return shrink(pixels, size, {{0, 0}, size}); }, done);
}

QRectF Bitmap::contentBounds() const
{
    return {0, 0, _pixels.deviceIndependentSize().width(), _pixels.deviceIndependentSize().height()};
}

}  // namespace aulivo
