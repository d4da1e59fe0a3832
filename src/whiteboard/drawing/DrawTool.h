#pragma once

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
        _hasBegun = true;
    }
    void setCurrentPoint(QPointF point) override
    {
        if (!_hasBegun)
            setInitialPoint(point);
        else if (_line->length() < limits::strokeLength)
            _line->drawLine(point);
    }

private:
    int _size;
    QRgb _color;
    double _alpha;
    bool _hasBegun = false;
    std::shared_ptr<DrawLayer> _line = make<DrawLayer>();
};

}  // namespace aulivo
