#pragma once

#include "whiteboard/input/InputTool.h"

namespace aulivo {

/// Shows everybody where the pointer is as long as it is over the board.
class PointerInput final : public InputTool {
public:
    using InputTool::InputTool;

    void enter(bool isHeld) override;
    void move(bool isHeld) override;
    void leave() override;
    void putAway(bool isForNone) override;
    void send() override;

private:
    void setShown(bool isShown);
};

}  // namespace aulivo
