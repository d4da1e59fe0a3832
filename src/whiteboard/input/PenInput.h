#pragma once

#include <QPointF>

#include "runtime/value/Value.h"
#include "whiteboard/input/InputTool.h"

namespace aulivo {

/// Draws lines. One ends where the pointer leaves the board, and a new one begins where it comes back still held.
class PenInput final : public InputTool {
public:
    using InputTool::InputTool;

    void enter(bool isHeld) override;
    void press() override;
    void move(bool isHeld) override;
    void release() override;
    void leave() override;
    void putAway(bool isForNone) override;
    void send() override;

private:
    [[nodiscard]] QPointF point() const;
    void end();

    Value _points = Value::list();  // not sent yet
    bool _hasLeft = false;          // with the line begun
};

}  // namespace aulivo
