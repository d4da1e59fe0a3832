/*
 * Draws a rounded box around an editable text field that serves for one line or several. The
 * choice made at construction decides wrapping and height, while changeBgColor() just notes the
 * state and leaves the new colour to the next draw().
 */
#include "components/questionnaires/FormEnqueteTextArea.h"

#include "app/SizeUtil.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

using SizeUtil::optimizeSize;

void FormEnqueteTextArea::initialize()
{
    Component::initialize();
    TextFormat format = QZMobileUtil::createBoldTextFormat();
    format.size = optimizeSize(16);
    format.colour = 0x333333;
    _field->setFormat(format);
    _field->setAutoSize(TextField::AutoSize::None);
    _field->setMultiline(_isMultiline);
    _field->setWordWrap(_isMultiline);
    _field->setEditable(true);
    addChild(_field);
}

void FormEnqueteTextArea::changeBgColor(bool isNormalMode)
{
    _isNormal = isNormalMode;
    invalidate();
}

// The height asked for is ignored. At a scale of 1, several lines get a box of 100 and a field of
// 100 - 8 = 92; a single line gets 35, where text 21 high with its margins starts at (35 - 21) / 2
// = 7.
void FormEnqueteTextArea::setSize(double width, double /*height*/)
{
    const double height = optimizeSize(_isMultiline ? 100 : 35);
    const double inset = optimizeSize(4);
    Component::setSize(width, height);
    const double textHeight = _field->textHeight() + 2 * TextField::margin;
    _field->setWidth(width - 2 * inset);
    _field->setHeight(_isMultiline ? height - 2 * inset : textHeight);
    _field->setX(inset);
    _field->setY(_isMultiline ? inset : (height - textHeight) / 2);
}

void FormEnqueteTextArea::draw()
{
    const double corner = optimizeSize(8);
    graphics().clear();
    graphics().lineStyle(std::max(1.0, optimizeSize(1)), 0x666666);
    graphics().beginFill(_isNormal ? 0xFFFFFF : 0xFFCCCC);
    graphics().drawRoundRect(0, 0, width(), height(), corner, corner);
}

}  // namespace aulivo
