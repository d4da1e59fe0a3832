#pragma once

#include <QPointF>

#include "whiteboard/input/InputTool.h"

namespace aulivo {

class PointerDrag;

/// Moves a zoomed page, within the board. Without an icon for it the page moves once it is let go. It goes back when
/// the system takes the finger away, even if that has left the board by then.
class DragInput final : public InputTool {
public:
    using InputTool::InputTool;

    void press() override;
    void move(bool isHeld) override;
    void release() override { leave(); }
    void leave() override;
    void send() override;

private:
    struct View {
        double zoom = 1;
        QPointF place;
    };

    [[nodiscard]] QPointF offset() const;
    void scrollTo(QPointF place);
    void putBack();

    QPointF _grabbed;  // the place on the page that the pointer holds
    View _before;
    std::shared_ptr<PointerDrag> _finger;
};

}  // namespace aulivo
