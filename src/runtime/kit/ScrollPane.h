#pragma once

#include "runtime/display/ScrollWindow.h"
#include "runtime/kit/Component.h"
#include "runtime/kit/PointerDrag.h"
#include "runtime/kit/TouchScroller.h"

namespace aulivo {

/// Shows a content through a window that the finger moves up and down. A touch that stays where it is reaches the
/// content, unless it stops a movement.
class ScrollPane : public Component, public ScrollWindow {
public:
    static inline const QString moved = TouchScroller::moved;  ///< by the finger or a glide
    static inline const QString ended = TouchScroller::ended;  ///< the content has come to rest

    void setContent(const std::shared_ptr<Node>& content);  ///< none: empties the pane
    [[nodiscard]] const std::shared_ptr<Node>& content() const override { return _content; }
    void update();  ///< after the content has changed its size

    [[nodiscard]] double scrollPosition() const { return -_holder->y(); }  ///< how far the content is scrolled up
    void setScrollPosition(double position);                               ///< at once, as far as there is content
    void glideTo(double position);
    void setStep(double step);  ///< other than 0: the content rests only at multiples of this
    [[nodiscard]] bool isDragged() const { return _isDragged; }

    void setSize(double width, double height) override;
    void destroy() override;

protected:
    void initialize() override;

private:
    void scrollBy(double way) override { setScrollPosition(scrollPosition() + way); }
    [[nodiscard]] double contentHeight() const { return _content ? _content->y() + _content->height() : 0; }
    void stop();
    void passOn(Event& event);
    void press();
    void follow(QPointF pointer);
    void release(QPointF pointer);

    std::shared_ptr<Node> _holder = make<Node>();
    std::shared_ptr<Node> _content;
    std::shared_ptr<TouchScroller> _scroller;
    std::shared_ptr<PointerDrag> _drag;
    bool _isDragged = false;
    double _step = 0;
};

}  // namespace aulivo
