/*
 * Previews a shape on the page while the button is held and turns it into a drawing on release.
 * press() fixes the first corner as the preview's position, move() measures the size from there,
 * and release() shows the record locally and requests it for the others.
 */
#include "whiteboard/input/ShapeInput.h"

#include "data/whiteboard/ShapeDrawData.h"
#include "whiteboard/drawing/ShapeLayer.h"
#include "whiteboard/drawing/WhiteboardStatusManager.h"
#include "whiteboard/input/PresentationWhiteboardViewPort.h"

namespace aulivo {

void ShapeInput::press()
{
    // Removes a preview left by a press that got no release.
    leave();
    const QPointF corner = layer().page()->pointerPosition();
    _size = {0, 0};
    _preview = make<ShapeLayer>(layer().status().shapeMode(), layer().status().shapeToolColor());
    _preview->setPosition(corner.x(), corner.y());
    layer().page()->addChild(_preview);
}

void ShapeInput::move(bool isHeld)
{
    if (!_preview || !isHeld)
        return;
    // The size keeps its sign: from (100, 100) to (60, 130) it is (-40, 30).
    const QPointF corner = layer().page()->pointerPosition() - _preview->position();
    _size = {corner.x(), corner.y()};
    _preview->clear();
    _preview->draw(_size);
}

void ShapeInput::release()
{
    // isNull() needs both sides to be 0, so a mere click draws nothing, while a flat (50, 0) still
    // counts.
    if (_preview && !_size.isNull()) {
        const QPointF corner = layer().rounded(_preview->position());
        const Value shape = Value::record({{u"type"_s, layer().status().shapeMode()},
                                           {u"color"_s, layer().status().shapeToolColor() & 0xFFFFFF},
                                           {u"xPos"_s, corner.x()},
                                           {u"yPos"_s, corner.y()},
                                           {u"width"_s, _size.width()},
                                           {u"height"_s, _size.height()},
                                           {u"id"_s, u""_s}});
        layer().show(ShapeDrawData::create(shape));
        layer().request(u"setMaterial"_s, shape);
    }
    leave();
}

void ShapeInput::leave()
{
    if (_preview)
        layer().page()->removeChild(_preview.get());
    // Without a preview, move() and release() draw nothing until the next press.
    _preview.reset();
}

}  // namespace aulivo
