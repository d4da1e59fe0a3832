#pragma once

#include <QImage>

#include "runtime/display/Filter.h"

namespace aulivo {

/// The soft copy of a picture's shape that a filter asks for. The picture must leave room around the shape for it.
[[nodiscard]] QImage makeShadow(const QImage& picture, const Filter& filter, double scaleX, double scaleY);

}  // namespace aulivo
