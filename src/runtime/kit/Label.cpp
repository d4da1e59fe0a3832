/*
 * Keeps a component and the text field inside it at one size. Setters of text and format hand
 * their value to the field and then call updateSize(), which measures the text and calls
 * setSize(), which fits the field to the label. The field's "change" event takes the same path.
 */
#include "runtime/kit/Label.h"

namespace aulivo {

using AutoSize = TextField::AutoSize;

void Label::initialize()
{
    Component::initialize();
    _field->setAutoSize(AutoSize::None);
    _field->addEventListener("change", {this, &Label::updateSize});
    addChild(_field);
}

void Label::setText(const QString& text)
{
    _field->setText(text);
    updateSize();
}

void Label::setHtmlText(const QString& html)
{
    _field->setHtmlText(html);
    updateSize();
}

void Label::setFormat(const TextFormat& format)
{
    _field->setFormat(format);
    updateSize();
}

void Label::setAutoSize(AutoSize mode)
{
    _autoSize = mode;
    updateSize();
}

void Label::setMultiline(bool multiline)
{
    _field->setMultiline(multiline);
    updateSize();
}

void Label::setWordWrap(bool wrap)
{
    _field->setWordWrap(wrap);
    updateSize();
}

void Label::setWidth(double width)
{
    setSize(width, height());
    // A new width breaks wrapped lines elsewhere, so the height is measured again. updateSize()
    // goes on to setSize() and not back here, so the two don't loop.
    if (_field->isWordWrap())
        updateSize();
}

void Label::setSize(double width, double height)
{
    Component::setSize(width, height);
    placeTextField();
}

void Label::updateSize()
{
    if (_autoSize == AutoSize::None)
        return;
    const double textBox = textWidth() + 2 * TextField::margin;
    setSize(_field->isWordWrap() ? width() : textBox, textHeight() + 2 * TextField::margin);
}

void Label::placeTextField()
{
    _field->setWidth(width());
    _field->setHeight(height());
}

}  // namespace aulivo
