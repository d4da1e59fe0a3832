#pragma once

#include "whiteboard/drawing/AbstractWhitebordTool.h"
#include "whiteboard/drawing/ShapeLayer.h"

namespace aulivo {

/// Draws a shape from its top left; the current point, counted from there, is its size.
class ShapeTool final : public AbstractWhitebordTool {
public:
    ShapeTool(int type, QRgb color) : _shape(make<ShapeLayer>(type, color)) {}

    [[nodiscard]] std::shared_ptr<IWhitebordDataRender> getLayer() const override { return _shape; }
    void setInitialPoint(QPointF point) override { _shape->setPosition(point.x(), point.y()); }
    void setCurrentPoint(QPointF point) override { _shape->draw({point.x(), point.y()}); }

private:
    std::shared_ptr<ShapeLayer> _shape;
};

}  // namespace aulivo
