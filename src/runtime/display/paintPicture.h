#pragma once

#include <QImage>

class QPainter;

namespace aulivo {

/// Fills a rectangle of the painter's units with a picture, smoothly; pixel by pixel where it has just that size.
void paintPicture(QPainter& painter, const QRectF& bounds, const QImage& picture);

}  // namespace aulivo
