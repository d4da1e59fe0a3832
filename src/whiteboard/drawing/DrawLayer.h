#pragma once

#include "whiteboard/drawing/IWhitebordDataRender.h"

namespace aulivo {

/// One line of a pen or felt pen.
class DrawLayer final : public IWhitebordDataRender {
public:
    void initLine(double size, QRgb color, double alpha, QPointF start);
    void drawLine(QPointF point);
    void clear() override;
    [[nodiscard]] QPointF end() const { return _end; }

private:
    QPointF _end;
    double _effortOfLength = 0;
};

}  // namespace aulivo
