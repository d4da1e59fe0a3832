/*
 * Adds an on/off value to a labelled button. A tap flips it and tells listeners, while the state,
 * derived from that value, picks the skin. With a label, icon and text share the control's width;
 * without one, the base classes' measures apply.
 */
#include "runtime/kit/CheckBox.h"

#include "runtime/input/PointerEvent.h"

namespace aulivo {

void CheckBox::initialize()
{
    LabelButton::initialize();
    addEventListener(PointerEvent::click, {this, &CheckBox::tapped});
}

void CheckBox::setSelected(bool selected)
{
    if (selected == _isSelected)
        return;
    _isSelected = selected;
    showState();
}

void CheckBox::setIconRoom(QSizeF room)
{
    _iconRoom = room;
    fit();
}

void CheckBox::tapped()
{
    // Set before the event goes out, so that listeners read the new value.
    setSelected(!_isSelected);
    dispatchEvent(change);
}

QString CheckBox::state() const
{
    if (!_isSelected)
        return LabelButton::state();
    if (!isEnabled())
        return ControlState::disabledSelected;
    return isPressed() ? ControlState::downSelected : ControlState::selected;
}

QSizeF CheckBox::naturalSize() const
{
    if (!label().isEmpty())
        return {_iconRoom.width() + textWidth(), std::max(textHeight(), _iconRoom.height())};
    return PushButton::naturalSize();
}

QRectF CheckBox::skinRect() const
{
    if (label().isEmpty())
        return LabelButton::skinRect();
    const double leading = textField()->format().leading;
    // The text's height has leading between its lines but none after the last. Three lines of 20
    // with a leading of 4 are 68 high: (68 + 4) / 3 - 4 = 20.
    const double lineHeight = (textHeight() + leading) / std::max(1, textField()->lineCount()) - leading;
    const QSizeF room = _iconRoom.expandedTo({0, lineHeight});
    QSizeF icon = PushButton::naturalSize();
    // Scaled down to fit, keeping its proportions; a smaller icon stays as it is.
    if (icon.width() > room.width() || icon.height() > room.height())
        icon.scale(room, Qt::KeepAspectRatio);
    return {0, (height() - icon.height()) / 2, icon.width(), icon.height()};
}

QRectF CheckBox::labelRect() const
{
    // The text begins at the end of the icon's room, so the field's margins lie outside.
    const double room = width() - _iconRoom.width();
    const double text = textField()->isWordWrap() ? room : std::min(textWidth(), room);
    return QRectF(_iconRoom.width(), 0, text, height())
        .adjusted(-TextField::margin, -TextField::margin, TextField::margin, TextField::margin);
}

}  // namespace aulivo
