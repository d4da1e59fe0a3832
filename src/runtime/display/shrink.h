#pragma once

#include <QImage>

namespace aulivo {

/// What lies in `part` of a picture when all of it is shrunk to `size`: each pixel is the average of all that it
/// covers. Qt's painter blends four pixels into one at most and drops the others, and with them thin strokes.
[[nodiscard]] QImage shrink(const QImage& picture, QSize size, QRect part);

/// Too long for the event thread.
[[nodiscard]] bool takesLongToShrink(const QImage& picture, QSize size);

}  // namespace aulivo
