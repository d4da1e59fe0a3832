/*
 * Turns a held pointer into a line that is drawn here at once and sent to the others in batches. A
 * press opens the line and starts the layer's sending, moves show and collect points, and the end
 * sends the rest before it fixes the line. The layer's sending state is the sign that a line is
 * open.
 */
#include "whiteboard/input/PenInput.h"

#include "data/whiteboard/LineDrawData.h"
#include "data/whiteboard/LineInitData.h"
#include "runtime/display/Stage.h"
#include "whiteboard/drawing/WhiteboardStatusManager.h"
#include "whiteboard/input/PresentationWhiteboardViewPort.h"

namespace aulivo {

QPointF PenInput::point() const
{
    return layer().rounded(layer().page()->pointerPosition());
}

void PenInput::enter(bool isHeld)
{
    // The flag is cleared even if the pointer comes back released, so a later entry can't begin a
    // line because of it.
    if (std::exchange(_hasLeft, false) && isHeld)
        press();
}

void PenInput::press()
{
    layer().stage()->drawWithPointer();
    const auto& status = layer().status();
    const Value style =
        Value::list({status.penToolWeight(), status.penToolColor() & 0xFFFFFF, status.penToolAlpha() * 100});
    layer().show(make<LineInitData>(status.id, style, point()));
    layer().requestWithId(u"addInitPoint"_s, Value::list({style, layer().sent(point())}));
    layer().startSending(200);
    _points = Value::list();
}

void PenInput::move(bool isHeld)
{
    if (!isHeld || !layer().isSending())
        return;
    layer().show(make<LineDrawData>(layer().status().id, point()));
    _points.append(layer().sent(point()));
}

void PenInput::send()
{
    // Emptied as it is sent, so that no point goes out twice.
    layer().requestWithId(u"addPoint"_s, std::exchange(_points, Value::list()));
}

void PenInput::end()
{
    layer().stopSending();
    send();
    layer().requestWithId(u"fixDraw"_s, layer().sent(point()));
}

void PenInput::release()
{
    _hasLeft = false;
    if (layer().isSending())
        end();
}

void PenInput::leave()
{
    if (!layer().isSending())
        return;
    end();
    _hasLeft = true;
}

void PenInput::putAway(bool /*isForNone*/)
{
    // Unlike leave, this clears _hasLeft, so a line cut off by a change of tool isn't taken up
    // again on the next entry.
    release();
}

}  // namespace aulivo
