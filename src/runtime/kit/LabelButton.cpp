/*
 * Centres a text over a push button's skin, in the format of the button's current state.
 * showState() picks the format, and arrange() measures the text in it and places the field inside
 * labelRect().
 */
#include "runtime/kit/LabelButton.h"

namespace aulivo {

void LabelButton::initialize()
{
    PushButton::initialize();
    addChild(_field);
    if (!skin())
        setSkin(nullptr);
}

void LabelButton::setSkin(const std::shared_ptr<Skin>& skin)
{
    PushButton::setSkin(skin ? skin : make<FaceSkin>(plainLook()));
}

void LabelButton::setLabel(const QString& label)
{
    _field->setText(label);
    fit();
}

void LabelButton::setFormat(const TextFormat& format)
{
    _formats.set(format);
    showState();
    fit();
}

void LabelButton::setFormat(const TextFormat& format, const QString& state)
{
    _formats.set(format, state);
    showState();
    fit();
}

void LabelButton::showState()
{
    PushButton::showState();
    const TextFormat wanted = _formats.of(state());
    // Without this, a state change that leaves the format alike would arrange the button again.
    if (wanted == _field->format())
        return;
    _field->setFormat(wanted);
    arrange();
}

QSizeF LabelButton::naturalSize() const
{
    const QSizeF skinSize = PushButton::naturalSize();
    // A skin with a size of its own decides. Otherwise the text does: 100 by 18 gives 120 by 44,
    // as 18 + 20 stays under the least height.
    if (!skinSize.isEmpty() || label().isEmpty())
        return skinSize;
    constexpr double room = 20;
    constexpr double leastHeight = 44;  // enough for a finger
    return {textWidth() + room, std::max(textHeight() + room, leastHeight)};
}

void LabelButton::arrange()
{
    PushButton::arrange();
    const QRectF room = labelRect();
    const double textBox = textWidth() + 2 * TextField::margin;
    // The width comes first, since with word wrap the text height read below depends on it.
    _field->setWidth(_field->isWordWrap() ? room.width() : std::min(textBox, room.width()));
    _field->setHeight(std::min(textHeight() + 2 * TextField::margin, room.height()));
    _field->setPosition(room.center().x() - _field->width() / 2, room.center().y() - _field->height() / 2);
}

QRectF LabelButton::labelRect() const
{
    return skin() ? skin()->layoutRect() : QRectF(0, 0, width(), height());
}

}  // namespace aulivo
