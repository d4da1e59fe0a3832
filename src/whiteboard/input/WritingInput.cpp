/*
 * Opens a text field on the page at a click and turns its content into a text record at the next
 * click outside. With a view the field sits in a draggable frame with a cancel button; without one
 * it lies on the page itself and also commits when it loses the focus. commit() shows the text
 * locally and requests it for the others, whereas close() alone discards it.
 */
#include "whiteboard/input/WritingInput.h"

#include "data/whiteboard/TextDrawData.h"
#include "runtime/display/Stage.h"
#include "runtime/input/FocusEvent.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/text/TextField.h"
#include "whiteboard/drawing/TextLayer.h"
#include "whiteboard/drawing/WhiteboardStatusManager.h"
#include "whiteboard/input/ITextToolInput.h"
#include "whiteboard/input/PresentationWhiteboardViewPort.h"

namespace aulivo {

void WritingInput::setView(const std::shared_ptr<ITextToolInput>& view)
{
    _view = view;
    _view->setVisible(false);
    // Cancelling goes to close(), not commit(), so the typed text is dropped.
    _view->cancelButton()->addEventListener(PointerEvent::click, {this, &WritingInput::close});
}

// The pointer

void WritingInput::press()
{
    if (_view)
        _view->startDrag();
}

void WritingInput::leave()
{
    if (_view)
        _view->stopDrag();
}

void WritingInput::release()
{
    // Ends the drag that press() began, then gives the focus back to the field so that typing can
    // go on.
    leave();
    if (_field && layer().stage())
        layer().stage()->setFocus(_field);
}

void WritingInput::click(const Node* target)
{
    // Clicks in the frame or the field belong to the editing and must not commit the text.
    const bool isInside = (_view && _view->contains(target)) || (_field && _field->contains(target));
    if (isInside)
        return;
    if (_field)
        commit();
    else
        open();
}

void WritingInput::putAway(bool /*isForNone*/)
{
    // Changing the tool discards an open text.
    leave();
    close();
}

// The field

void WritingInput::open()
{
    const auto& status = layer().status();
    const QPointF place = layer().page()->pointerPosition();
    _field = TextLayer::makeField(status.textToolColor(), status.textToolScaleSize());
    _field->setEditable(true);
    // Has to be read before the field is moved: commit() subtracts this initial offset to find the
    // place of the text.
    _offset = _field->position();
    if (_view) {
        _view->addTextField(_field);
        _view->setPosition(place.x(), place.y() - _view->heightMargin());
        _view->setVisible(true);
    } else {
        _field->setPosition(place.x(), place.y());
        // Only the field without a view commits on losing the focus. In a view, the focus may move
        // to the cancel button.
        _field->addEventListener(FocusEvent::focusOut, {this, &WritingInput::commit});
        layer().page()->addChild(_field);
    }
    if (layer().stage())
        layer().stage()->setFocus(_field);
}

QPointF WritingInput::fieldPosition() const
{
    constexpr QPointF frame(3, 0);  // of the view, around its field
    // A field point of (103, 50) in the view gives (100, 50).
    return layer().rounded(_view ? _view->textFieldPoint() - frame : _field->position());
}

void WritingInput::commit()
{
    if (!_field)
        return;
    // A field at (98, 48) with an offset of (-2, -2) belongs to a text at (100, 50).
    const QPointF place = fieldPosition() - _offset;
    const Value text = Value::record({{u"uid"_s, layer().status().id},
                                      {u"text"_s, _field->text()},
                                      {u"xPos"_s, place.x()},
                                      {u"yPos"_s, place.y()},
                                      {u"size"_s, layer().status().textToolScaleSize()},
                                      {u"color"_s, layer().status().textToolColor() & 0xFFFFFF},
                                      {u"width"_s, _field->width() * _field->scaleX()},
                                      {u"height"_s, _field->height() * _field->scaleY()}});
    // The record is complete by now, since close() lets go of the field. Closing first also keeps
    // a second commit() from sending the same text again.
    close();
    layer().show(TextDrawData::create(text));
    layer().request(u"setText"_s, text);
}

void WritingInput::close()
{
    const auto field = std::exchange(_field, {});  // it may lose the focus now, which must not commit it
    if (!field)
        return;
    if (_view) {
        _view->setVisible(false);
        _view->removeTextField();
    } else {
        layer().page()->removeChild(field.get());
    }
}

}  // namespace aulivo
