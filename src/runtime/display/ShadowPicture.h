#pragma once

#include <QImage>
#include <QMarginsF>
#include <functional>
#include <vector>

#include "runtime/display/Filter.h"
#include "runtime/display/NodePicture.h"

namespace aulivo {

/// What the filters of a node put behind it. Looks again only at what has changed of the shape, and blurs only when
/// that leaves another outline: a page that is written on keeps its shadow.
class ShadowPicture {
public:
    using DrawShape = std::function<void(QPainter& painter, const PixelSpace& space)>;

    void paint(QPainter& painter, const PixelSpace& space, const QRectF& bounds, const std::vector<Filter>& filters,
               const DrawShape& drawShape);
    void shapeChanged(const QRectF& area) { _changed |= area; }  ///< in the node's own units
    void forget() { *this = {}; }

    /// How far the filters put something beyond the shape, in pixels.
    [[nodiscard]] static QMarginsF reach(const std::vector<Filter>& filters, const PixelSpace& space);

private:
    [[nodiscard]] bool renewShape(const QRect& pixels, const DrawShape& drawShape);
    void blur(const std::vector<Filter>& filters);

    double _scaleX = 0;
    double _scaleY = 0;
    QRect _place;   // of both pictures, in the node's scaled units
    QImage _shape;  // only how much it covers
    QImage _shadow;
    QRectF _changed;  // since the shape was drawn
};

}  // namespace aulivo
