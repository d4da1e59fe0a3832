/*
 * Draws a picture that is to appear no larger than it is with shrink(), on whole device pixels,
 * and leaves the rest to the painter's own smooth scaling.
 */
#include "runtime/display/paintPicture.h"

#include <QPainter>

#include "runtime/display/DevicePixels.h"
#include "runtime/display/shrink.h"

namespace aulivo {
namespace {

/// False, and nothing painted, when the picture is larger there.
bool paintShrunk(QPainter& painter, const QRectF& bounds, const QImage& picture)
{
    if (!DevicePixels::areLevelWith(painter))
        return false;
    const DevicePixels device(painter);
    const QRectF area = device.map(bounds);
    const QRect place(area.topLeft().toPoint(), area.size().toSize().expandedTo({1, 1}));
    // Both sides must fit: 300 x 50 from a picture of 200 x 100 fails by its width.
    if (place.size().boundedTo(picture.size()) != place.size())
        return false;
    if (place.size() == picture.size()) {
        painter.drawImage(place, picture);
        return true;
    }
    const QRect seen = painter.hasClipping() ? place & painter.clipBoundingRect().toAlignedRect() : place;
    // shrink() needs a first and a last column, so an empty part must not reach it. It counts the
    // part from the picture's corner.
    if (!seen.isEmpty())
        painter.drawImage(seen.topLeft(), shrink(picture, place.size(), seen.translated(-place.topLeft())));
    return true;
}

}  // namespace

void paintPicture(QPainter& painter, const QRectF& bounds, const QImage& picture)
{
    if (paintShrunk(painter, bounds, picture))
        return;
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    painter.drawImage(bounds, picture);
}

}  // namespace aulivo
