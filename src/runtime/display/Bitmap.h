#pragma once

#include <QImage>

#include "runtime/display/Node.h"

namespace aulivo {

/// Pixels as a node, at their own size until it is stretched. Copies of the pixels can change apart.
class Bitmap final : public Node {
public:
    explicit Bitmap(QImage pixels = {}, bool smoothing = true) : _pixels(std::move(pixels)), _smoothing(smoothing) {}

    [[nodiscard]] const QImage& pixels() const { return _pixels; }
    /// `shrunk`: the same as it will be seen, if somebody has it. Of a large picture it is else made beside the event
    /// thread, and until then the picture looks a little rough.
    void setPixels(const QImage& pixels, const QImage& shrunk = {});

protected:
    void paintContent(QPainter& painter) const override;
    [[nodiscard]] QRectF contentBounds() const override;

private:
    void shrinkTo(QSize size) const;

    QImage _pixels;
    mutable QImage _shrunk;
    mutable std::shared_ptr<QSize> _shrinking;  // to that size, until it is done; it is dropped there with this
    bool _smoothing;
};

}  // namespace aulivo
