#pragma once

#include "whiteboard/drawing/AbstractWhitebordTool.h"
#include "whiteboard/drawing/DrawLayer.h"

namespace aulivo {

/// A pen or felt pen.
class DrawTool final : public AbstractWhitebordTool {
public:
    DrawTool(int size, QRgb color, double alpha) : _size(size), _color(color), _alpha(alpha) {}

    [[nodiscard]] std::shared_ptr<IWhitebordDataRender> getLayer() const override { return _line; }
    void setInitialPoint(QPointF point) override
    {
        _line->initLine(_size, _color, _alpha, point);
        _hasBegun = true;
    }
    void setCurrentPoint(QPointF point) override
    {
        // The board's width a hundred times and more, without ever lifting the pen
        const double mostEffort = _alpha < 1 ? 100'000 : 30'000;
        if (!_hasBegun)
            setInitialPoint(point);
        else if (_effortOfParts + _line->effort() < mostEffort)
            _line->drawLine(point);
    }

    /// The line goes on in a part of its own: short ones are painted in time, and may become part of a picture. Where
    /// it shines through, one could see that: there a part is as long as can be painted in time.
    [[nodiscard]] bool needsNewPart() const
    {
        const double mostEffort = _alpha < 1 ? 9000 : 200;
        return _line->effort() > mostEffort || _line->isFixed();
    }
    void beginPart()
    {
        _effortOfParts += _line->effort();
        const QPointF end = std::exchange(_line, make<DrawLayer>())->end();
        if (_hasBegun)
            setInitialPoint(end);
    }

private:
    int _size;
    QRgb _color;
    double _alpha;
    bool _hasBegun = false;
    double _effortOfParts = 0;  // of those before the present one
    std::shared_ptr<DrawLayer> _line = make<DrawLayer>();
};

}  // namespace aulivo
