#pragma once

#include <QLineF>

#include "data/limits.h"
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
        _end = point;
    }
    void setCurrentPoint(QPointF point) override
    {
        if (!_end)
            setInitialPoint(point);
        else if (_length < limits::strokeLength)
            goOnTo(point);
    }

private:
    void goOnTo(QPointF point)
    {
        constexpr double acrossTheBoard = 655;  // no more of a step can be seen
        _length += std::clamp(QLineF(*_end, point).length(), 1.0, acrossTheBoard);
        _end = point;
        _line->drawLine(point);
    }

    int _size;
    QRgb _color;
    double _alpha;
    std::optional<QPointF> _end;  // none before it has begun
    double _length = 0;
    std::shared_ptr<DrawLayer> _line = make<DrawLayer>();
};

}  // namespace aulivo
