#pragma once

#include <QPointF>

#include "whiteboard/input/InputTool.h"

namespace aulivo {

/// Moves a zoomed page, within the board. Without an icon for it the page moves once it is let go.
class DragInput final : public InputTool {
public:
    using InputTool::InputTool;

    void press() override;
    void move(bool isHeld) override;
    void release() override { leave(); }
    void leave() override;
    void send() override;

private:
    [[nodiscard]] QPointF offset() const;
    void scroll();

    QPointF _grabbed;  // the place on the page that the pointer holds
};

}  // namespace aulivo
