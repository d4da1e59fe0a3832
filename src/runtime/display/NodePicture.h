#pragma once

#include <QImage>
#include <QPointF>
#include <QTransform>
#include <cmath>
#include <functional>

class QPainter;

namespace aulivo {

/// Where the painter is: stage units scaled and moved to pixels. Nodes are never turned.
struct PixelSpace {
    double scaleX = 1;
    double scaleY = 1;
    double x = 0;
    double y = 0;

    [[nodiscard]] QRectF map(const QRectF& rect) const
    {
        return {x + rect.x() * scaleX, y + rect.y() * scaleY, rect.width() * scaleX, rect.height() * scaleY};
    }
    /// Begins at a pixel, as copied pictures do.
    [[nodiscard]] QTransform wholePixels() const { return {scaleX, 0, 0, scaleY, std::round(x), std::round(y)}; }
};

/// What a size surely fills.
[[nodiscard]] inline QSize wholePixels(QSizeF size)
{
    constexpr double roundingError = 0.01;
    return {static_cast<int>(size.width() + roundingError), static_cast<int>(size.height() + roundingError)};
}

/// Something drawn once and then copied, as long as neither it nor its scale changes. What changes all the time is
/// drawn directly: a copy that nobody uses again costs more than it saves.
/// So is all that comes once the copies of all nodes together have filled the memory that they may take.
class NodePicture {
public:
    NodePicture() = default;
    ~NodePicture() { keep({}); }
    NodePicture(const NodePicture&) = delete;
    NodePicture& operator=(const NodePicture&) = delete;

    using Draw = std::function<void(QPainter& painter)>;  ///< in the node's own units

    /// Paints `area` of the node's own units, at whole pixels.
    void paint(QPainter& painter, const PixelSpace& space, const QRectF& area, const Draw& draw);
    void forget();

    /// The drawing as a picture of its own, and where its first pixel lies in the node's scaled units.
    [[nodiscard]] static QImage render(const PixelSpace& space, const QRectF& area, const Draw& draw, QPoint& origin);

private:
    void keep(QImage image);

    static inline qsizetype _bytesOfAll = 0;
    QImage _image;
    QPoint _origin;
    double _scaleX = 0;
    double _scaleY = 0;
    int _useCount = 0;
    int _restlessness = 0;  // how many paintings it takes before a copy is tried again
    int _patience = 0;      // grows with each copy made in vain
};

}  // namespace aulivo
