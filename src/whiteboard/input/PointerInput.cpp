/*
 * Draws the pointer's place here with each move, but tells the others only when the layer calls
 * for it. Entering announces the pointer and starts the sending; leaving stops the sending and
 * hides the pointer. The layer's sending state tells whether the pointer is shown, so moves and
 * leaves at other times do nothing.
 */
#include "whiteboard/input/PointerInput.h"

#include "data/whiteboard/PointerDrawData.h"
#include "data/whiteboard/PointerInitData.h"
#include "whiteboard/drawing/WhiteboardStatusManager.h"
#include "whiteboard/input/PresentationWhiteboardViewPort.h"

namespace aulivo {

void PointerInput::setShown(bool isShown)
{
    layer().show(make<PointerInitData>(layer().status().id, isShown));
    layer().requestWithId(u"sendMouseShow"_s, isShown);
}

void PointerInput::enter(bool /*isHeld*/)
{
    setShown(true);
    layer().startSending(200, true);
}

void PointerInput::move(bool /*isHeld*/)
{
    if (layer().isSending())
        layer().show(make<PointerDrawData>(layer().status().id, layer().rounded(layer().pointerPosition())));
}

void PointerInput::send()
{
    layer().requestWithId(u"sendMousePoint"_s, layer().sent(layer().pointerPosition()));
}

void PointerInput::leave()
{
    if (!layer().isSending())
        return;
    layer().stopSending();
    setShown(false);
}

void PointerInput::putAway(bool isForNone)
{
    // Must come before leave, which ends the sending that is tested here.
    if (isForNone && layer().isSending())  // out of sight, in the corner
        layer().requestWithId(u"sendMousePoint"_s,
                              layer().sent({layer().DEFAULT_WORKAREA_WIDTH, layer().DEFAULT_WORKAREA_HEIGHT}));
    leave();
}

}  // namespace aulivo
