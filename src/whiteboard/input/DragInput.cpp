#include "whiteboard/input/DragInput.h"

#include "data/whiteboard/DragData.h"
#include "runtime/display/Stage.h"
#include "whiteboard/drawing/WhiteboardStatusManager.h"
#include "whiteboard/input/PresentationWhiteboardViewPort.h"

namespace aulivo {

QPointF DragInput::offset() const
{
    const double zoom = layer().page()->scaleX();
    const QPointF wanted = layer().rounded(Stage::dragPosition(layer()) - _grabbed * zoom);
    const QPointF furthest(layer().DEFAULT_WORKAREA_WIDTH * (1 - zoom), layer().DEFAULT_WORKAREA_HEIGHT * (1 - zoom));
    return {std::max(std::min(wanted.x(), 0.0), furthest.x()), std::max(std::min(wanted.y(), 0.0), furthest.y())};
}

void DragInput::scroll()
{
    const QPointF place = offset();
    layer().scrollView(place);
    layer().show(make<DragData>(layer().status().id, place));
}

void DragInput::press()
{
    _grabbed = layer().page()->pointerPosition();
    layer().startSending(250);
}

void DragInput::move(bool /*isHeld*/)
{
    if (layer().isSending() && layer().hasMouseIcon(WhiteboardStatusManager::TOOL_MODE_DRAG))
        scroll();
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
    send();
    scroll();
}

}  // namespace aulivo
