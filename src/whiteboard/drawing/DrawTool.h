#pragma once

#include "whiteboard/drawing/AbstractWhitebordTool.h"
#include "whiteboard/drawing/DrawLayer.h"

namespace aulivo {

/// A pen or felt pen.
class DrawTool final : public AbstractWhitebordTool {
public:
    static constexpr int longestPart = 100;  ///< in steps, where the line covers what is below it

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

    /// The line goes on in a part of its own: short ones are painted in time, and may become part of a picture. Where
    /// it shines through, one could see that: there a part is as long as can be painted in time.
    [[nodiscard]] bool needsNewPart() const
    {
        constexpr double mostEffort = 9000;
        const bool isLong = _alpha < 1 ? _line->effort() > mostEffort : _line->steps() >= longestPart;
        return isLong || _line->isFixed();
    }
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
