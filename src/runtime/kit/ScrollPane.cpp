/*
 * Moves a holder node up and down behind a clip rectangle, with the content as its child. When the
 * content is taller than the pane, update() makes a TouchScroller for the holder; when it fits,
 * the scroller goes. A press starts a PointerDrag, which feeds the finger's way to the scroller,
 * and the scroller's events are dispatched again as the pane's own. The holder's y is the negative
 * scroll position.
 */
#include "runtime/kit/ScrollPane.h"

namespace aulivo {

void ScrollPane::initialize()
{
    Component::initialize();
    addChild(_holder);
    addEventListener(PointerEvent::press, {this, &ScrollPane::press});
}

void ScrollPane::setContent(const std::shared_ptr<Node>& content)
{
    stop();
    if (_content)
        _holder->removeChild(_content.get());
    _content = content;
    if (content)
        _holder->addChild(content);
    _holder->setY(0);
    update();
}

void ScrollPane::setSize(double width, double height)
{
    Component::setSize(width, height);
    setClipRect(QRectF(0, 0, width, height));
    graphics().clear();
    graphics().beginFill(0, 0);  // so that gaps in the content can be dragged too
    graphics().drawRect(0, 0, width, height);
    update();
}

void ScrollPane::update()
{
    const double content = contentHeight();
    if (content <= height()) {
        stop();
        _holder->setY(0);
        return;
    }
    if (_scroller) {
        _scroller->resize(0, content, width(), height());
        return;
    }
    _scroller = make<TouchScroller>(_holder, 0, content, width(), height(), TouchScroller::Axis::Vertical);
    _scroller->setStep(_step);
    _scroller->addEventListener({moved, ended}, {this, &ScrollPane::passOn});
}

void ScrollPane::stop()
{
    // The member is emptied before dispose, which can dispatch ended: a listener that calls back
    // into the pane then finds no scroller.
    if (const auto scroller = std::exchange(_scroller, nullptr))
        scroller->dispose();
}

void ScrollPane::passOn(Event& event)
{
    if (event.type() == ended)
        _holder->setPointerChildrenEnabled(true);
    dispatchEvent(share(&event));
}

void ScrollPane::setScrollPosition(double position)
{
    // A running glide would pull the content away from the new place, so the scroller goes first
    // and update() makes a fresh one.
    stop();
    // With 500 pixels of content in a pane of 200, a position of 400 is held to 300 and the
    // holder's y becomes -300.
    _holder->setY(-std::clamp(position, 0.0, std::max(0.0, contentHeight() - height())));
    update();
}

void ScrollPane::glideTo(double position)
{
    if (!_scroller)
        return;
    // The content takes no presses on the way; passOn lets them through again when ended arrives.
    _holder->setPointerChildrenEnabled(false);
    _scroller->glideTo(-position);
}

void ScrollPane::setStep(double step)
{
    _step = step;
    if (_scroller)
        _scroller->setStep(step);
}

void ScrollPane::destroy()
{
    if (_drag)
        _drag->end();
    Component::destroy();
}

void ScrollPane::press()
{
    if (!_scroller)
        return;
    _isDragged = false;
    _scroller->scrollStart(pointerPosition().y());
    _drag = make<PointerDrag>(share(this), PointerDrag::Handler(this, &ScrollPane::follow),
                              PointerDrag::Handler(this, &ScrollPane::release));
}

void ScrollPane::follow(QPointF pointer)
{
    if (!_scroller)
        return;
    _isDragged = true;
    _holder->setPointerChildrenEnabled(false);  // a drag must not end as a tap on the content
    _scroller->scrollMove(pointer.y());
}

void ScrollPane::release(QPointF pointer)
{
    _isDragged = false;
    // If the system took the finger away, the content returns to where the drag began instead of
    // gliding on.
    if (_scroller && _drag->wasTaken())
        _scroller->takeBack();
    else if (_scroller)
        _scroller->scrollEnd(pointer.y());  // the content takes taps again when it has come to rest
}

}  // namespace aulivo
