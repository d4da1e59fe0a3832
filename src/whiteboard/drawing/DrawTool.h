#pragma once

#include "whiteboard/drawing/AbstractWhitebordTool.h"
#include "whiteboard/drawing/DrawLayer.h"

namespace aulivo {

/// A pen or felt pen.
class DrawTool final : public AbstractWhitebordTool {
public:
    /// In steps. Where a line shines through, one could see that a new part begins.
    static int longestPart(double alpha) { return alpha < 1 ? 500 : 100; }

    DrawTool(int size, QRgb color, double alpha) : _size(size), _color(color), _alpha(alpha) {}

    [[nodiscard]] std::shared_ptr<IWhitebordDataRender> getLayer() const override { return _line; }
    void setInitialPoint(QPointF point) override
    {
        _line->initLine(_size, _color, _alpha, point);
        _hasBegun = true;
    }
    void setCurrentPoint(QPointF point) override
    {
        if (!_hasBegun)
            setInitialPoint(point);
        else
            _line->drawLine(point);
    }

    /// The line goes on in a part of its own: short ones are painted in time, and may become part of a picture.
    [[nodiscard]] bool needsNewPart() const { return _line->steps() >= longestPart(_alpha) || _line->isFixed(); }
    void beginPart()
    {
        const QPointF end = std::exchange(_line, make<DrawLayer>())->end();
        if (_hasBegun)
            setInitialPoint(end);
    }

private:
    int _size;
    QRgb _color;
    double _alpha;
    bool _hasBegun = false;
    std::shared_ptr<DrawLayer> _line = make<DrawLayer>();
};

}  // namespace aulivo
