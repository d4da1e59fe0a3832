/*
 * Places an editable text field inside a skin and shows the focus state while that field has the
 * focus. A click anywhere on the input sends the focus to the field; the field's focus events then
 * set the flag that state() reads. Without a skin of the owner's, a drawn face is worn.
 */
#include "runtime/kit/TextInput.h"

#include "runtime/display/Stage.h"
#include "runtime/input/FocusEvent.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/kit/FaceSkin.h"

namespace aulivo {

void TextInput::initialize()
{
    SkinnableComponent::initialize();
    _field->setAutoSize(TextField::AutoSize::None);
    _field->setEditable(true);
    addChild(_field);
    // The flag follows the field's own events rather than takeFocus, so focus gained or lost in
    // other ways shows as well.
    _field->addEventListener(FocusEvent::focusIn, {this, [this] { setFocused(true); }});
    _field->addEventListener(FocusEvent::focusOut, {this, [this] { setFocused(false); }});
    addEventListener(PointerEvent::click, {this, &TextInput::takeFocus});
    // A skin set before initialization is kept; otherwise null makes setSkin choose the default
    // face.
    if (!skin())
        setSkin(nullptr);
}

void TextInput::setSkin(const std::shared_ptr<Skin>& skin)
{
    SkinnableComponent::setSkin(skin ? skin : make<FaceSkin>(FaceSkin::Look::Field));
}

void TextInput::setFormat(const TextFormat& format)
{
    _field->setFormat(format);
    fit();
}

QString TextInput::state() const
{
    return isEnabled() && _isFocused ? ControlState::focus : SkinnableComponent::state();
}

QSizeF TextInput::naturalSize() const
{
    const QSizeF skinSize = SkinnableComponent::naturalSize();
    // A skin with no width or no height gives no usable size, so one is derived from the text
    // height instead.
    if (!skinSize.isEmpty())
        return skinSize;
    constexpr double width = 200;
    constexpr double room = 20;
    return {width, _field->textHeight() + 2 * TextField::margin + room};
}

void TextInput::arrange()
{
    SkinnableComponent::arrange();
    const QRectF room = skin() ? skin()->layoutRect() : QRectF(0, 0, width(), height());
    _field->setWidth(room.width());
    _field->setHeight(_field->textHeight() + 2 * TextField::margin);
    // Centres the field vertically in the skin's layout rectangle: a field 24 high in a room of 40
    // starts 8 below its top.
    _field->setPosition(room.x(), room.center().y() - _field->height() / 2);
}

void TextInput::takeFocus()
{
    // A click can only move the focus while the input is on a stage.
    if (stage())
        stage()->setFocus(_field);
}

void TextInput::setFocused(bool focused)
{
    _isFocused = focused;
    showState();
}

}  // namespace aulivo
