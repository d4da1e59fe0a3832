#pragma once

#include <QSizeF>

#include "whiteboard/input/InputTool.h"

namespace aulivo {

class ShapeLayer;

/// Draws a shape from one corner to the other. It is dropped where the pointer leaves the board.
class ShapeInput final : public InputTool {
public:
    using InputTool::InputTool;

    void press() override;
    void move(bool isHeld) override;
    void release() override;
    void leave() override;

private:
    std::shared_ptr<ShapeLayer> _preview;
    QSizeF _size;
};

}  // namespace aulivo
