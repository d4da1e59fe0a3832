/*
 * Moves the zoomed page with the pointer and tells the others. `press` remembers the grabbed
 * point, zoom and place, `move` scrolls here, `send` requests the current place, and `leave` or
 * `putBack` finishes the drag.
 */
#include "whiteboard/input/DragInput.h"

#include "data/whiteboard/DragData.h"
#include "runtime/display/Stage.h"
#include "runtime/kit/PointerDrag.h"
#include "whiteboard/drawing/WhiteboardStatusManager.h"
#include "whiteboard/input/PresentationWhiteboardViewPort.h"

namespace aulivo {

QPointF DragInput::offset() const
{
    const double zoom = layer().page()->scaleX();
    // Grabbed at 100 with zoom 2 and the pointer now at 150, the page wants to be at -50. The
    // limits keep its edges from coming inside the board: at zoom 2 it can go back by one board
    // width, at zoom 1 not at all.
    const QPointF wanted = layer().rounded(Stage::dragPosition(layer()) - _grabbed * zoom);
    const QPointF furthest(layer().DEFAULT_WORKAREA_WIDTH * (1 - zoom), layer().DEFAULT_WORKAREA_HEIGHT * (1 - zoom));
    return {std::max(std::min(wanted.x(), 0.0), furthest.x()), std::max(std::min(wanted.y(), 0.0), furthest.y())};
}

void DragInput::scrollTo(QPointF place)
{
    layer().scrollView(place);
    layer().show(make<DragData>(layer().status().id, place));
}

void DragInput::press()
{
    _grabbed = layer().page()->pointerPosition();
    _before = {layer().page()->scaleX(), layer().getViewPosition()};
    _finger = make<PointerDrag>(share<Node>(&layer()), PointerDrag::Handler(),
                                PointerDrag::Handler(this, [this](QPointF) { putBack(); }));
    layer().startSending(250);
}

void DragInput::move(bool /*isHeld*/)
{
    if (layer().isSending() && layer().hasMouseIcon(WhiteboardStatusManager::TOOL_MODE_DRAG))
        scrollTo(offset());
}

void DragInput::send()
{
    layer().request(u"setDragPoint"_s, layer().sent(offset()));
}

void DragInput::leave()
{
    if (!layer().isSending())
        return;
    layer().stopSending();
    // The final place goes out even if the last `send` was earlier.
    send();
    scrollTo(offset());
}

void DragInput::putBack()
{
    // After a change of zoom the remembered place no longer fits.
    const bool isSamePage = layer().page()->scaleX() == _before.zoom;
    if (!_finger->wasTaken() || !isSamePage || layer().getViewPosition() == _before.place)
        return;
    layer().request(u"setDragPoint"_s, layer().sent(_before.place));
    scrollTo(_before.place);
}

}  // namespace aulivo
