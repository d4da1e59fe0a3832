#pragma once

#include "whiteboard/drawing/IWhitebordDataRender.h"

namespace aulivo {

/// One shape. Drawn anew it goes over what is there; negative sizes draw to the left and up.
class ShapeLayer final : public IWhitebordDataRender {
public:
    ShapeLayer(int type, QRgb color) : _type(type), _color(color) {}  ///< of ShapeDrawData::Type

    void draw(QSizeF size);
    void clear() override;

private:
    int _type;
    QRgb _color;
};

}  // namespace aulivo
