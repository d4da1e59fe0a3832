#pragma once

#include <QImage>

#include "runtime/display/Node.h"

namespace aulivo {

/// Pixels as a node, at their own size until it is stretched. Copies of the pixels can change apart.
class Bitmap final : public Node {
public:
    explicit Bitmap(QImage pixels = {}, bool smoothing = true) : _pixels(std::move(pixels)), _smoothing(smoothing) {}

    [[nodiscard]] const QImage& pixels() const { return _pixels; }
    void setPixels(const QImage& pixels);

protected:
    void paintContent(QPainter& painter) const override;
    [[nodiscard]] QRectF contentBounds() const override;

private:
    QImage _pixels;
    bool _smoothing;
};

}  // namespace aulivo
