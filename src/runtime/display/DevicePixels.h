#pragma once

#include <QRectF>
#include <QTransform>

class QPainter;

namespace aulivo {

/// While it lives, a painter's units are the pixels of its device.
class DevicePixels {
public:
    explicit DevicePixels(QPainter& painter);
    ~DevicePixels();
    DevicePixels(const DevicePixels&) = delete;
    DevicePixels& operator=(const DevicePixels&) = delete;

    [[nodiscard]] static bool areLevelWith(const QPainter& painter);  ///< it neither turns nor mirrors what it paints

    /// Where something lies that was told in the painter's units before. Begins at a whole pixel, as copied pictures
    /// do.
    [[nodiscard]] QRectF map(const QRectF& rect) const;

private:
    QPainter& _painter;
    QTransform _before;
    QPointF _origin;
};

}  // namespace aulivo
