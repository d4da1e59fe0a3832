#pragma once

#include "runtime/kit/Component.h"
#include "runtime/kit/PointerDrag.h"
#include "runtime/kit/TouchScroller.h"

namespace aulivo {

/// Shows a content through a window that the finger moves up and down. A touch that stays where it is reaches the
/// content.
class ScrollPane : public Component {
public:
    void setContent(const std::shared_ptr<Node>& content);  ///< none: empties the pane
    [[nodiscard]] const std::shared_ptr<Node>& content() const { return _content; }
    void update();  ///< after the content has changed its size

    void setSize(double width, double height) override;
    void destroy() override;

protected:
    void initialize() override;

private:
    void press();
    void follow(QPointF pointer);
    void release(QPointF pointer);

    std::shared_ptr<Node> _holder = make<Node>();
    std::shared_ptr<Node> _content;
    std::shared_ptr<TouchScroller> _scroller;
    std::shared_ptr<PointerDrag> _drag;
    QPointF _pressedAt;
};

}  // namespace aulivo
