#pragma once

#include <QRectF>
#include <QTransform>

class QPainter;

namespace aulivo {

class Node;

/// While it lives, a painter's units are the pixels of its device.
class DevicePixels {
public:
    explicit DevicePixels(QPainter& painter);
    ~DevicePixels();
    DevicePixels(const DevicePixels&) = delete;
    DevicePixels& operator=(const DevicePixels&) = delete;

    [[nodiscard]] static bool areLevelWith(const QPainter& painter);  ///< it neither turns nor mirrors what it paints

    /// As large as copied pictures are there.
    [[nodiscard]] static QSize sizeOf(const QPainter& painter, const QRectF& rect);

    /// Where something lies that was told in the painter's units before. Begins at a whole pixel, as copied pictures
    /// do.
    [[nodiscard]] QRectF map(const QRectF& rect) const;

    /// How many of the screen's go to one unit of the node; 1 where it isn't on the stage.
    [[nodiscard]] static double perUnitOf(const Node& node);

private:
    QPainter& _painter;
    QTransform _before;
    QPointF _origin;
};

}  // namespace aulivo
