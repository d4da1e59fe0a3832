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
    if (_scroller)
        _scroller->dispose();
    const double contentHeight = _content ? _content->y() + _content->height() : 0;
    if (contentHeight <= height()) {
        _scroller = nullptr;
        _holder->setY(0);
        return;
    }
    _scroller = make<TouchScroller>(_holder, 0, contentHeight, width(), height(), TouchScroller::Axis::Vertical);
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
    _pressedAt = pointerPosition();
    _scroller->scrollStart(_pressedAt.y());
    _drag = make<PointerDrag>(share(this), PointerDrag::Handler(this, &ScrollPane::follow),
                              PointerDrag::Handler(this, &ScrollPane::release));
}

void ScrollPane::follow(QPointF pointer)
{
    constexpr double tapRange = 2;
    if (_holder->arePointerChildrenEnabled() && (pointer - _pressedAt).manhattanLength() <= tapRange)
        return;
    _holder->setPointerChildrenEnabled(false);  // a drag must not end as a tap on the content
    if (_scroller)
        _scroller->scrollMove(pointer.y());
}

void ScrollPane::release(QPointF pointer)
{
    if (_scroller)
        _scroller->scrollEnd(pointer.y());
    _holder->setPointerChildrenEnabled(true);
}

}  // namespace aulivo
