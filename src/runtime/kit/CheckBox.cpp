#include "runtime/kit/CheckBox.h"

#include "runtime/input/PointerEvent.h"

namespace aulivo {

void CheckBox::setSelected(bool selected)
{
    if (selected == _isSelected)
        return;
    _isSelected = selected;
    showState();
}

void CheckBox::listenToPointer(bool on)
{
    LabelButton::listenToPointer(on);
    listen(on, PointerEvent::click, {this, &CheckBox::tapped});
}

void CheckBox::tapped()
{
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
        return {iconRoomWidth + textWidth(), std::max(textHeight(), iconRoomHeight)};
    return PushButton::naturalSize();
}

QRectF CheckBox::skinRect() const
{
    if (label().isEmpty())
        return LabelButton::skinRect();
    QSizeF icon = PushButton::naturalSize();
    if (icon.width() > iconRoomWidth || icon.height() > iconRoomHeight)
        icon.scale(iconRoomWidth, iconRoomHeight, Qt::KeepAspectRatio);
    return {0, (height() - icon.height()) / 2, icon.width(), icon.height()};
}

QRectF CheckBox::labelRect() const
{
    // The text begins at the end of the icon's room, so the field's margins lie outside.
    const double room = width() - iconRoomWidth;
    const double text = textField()->isWordWrap() ? room : std::min(textWidth(), room);
    return QRectF(iconRoomWidth, 0, text, height())
        .adjusted(-TextField::margin, -TextField::margin, TextField::margin, TextField::margin);
}

}  // namespace aulivo
