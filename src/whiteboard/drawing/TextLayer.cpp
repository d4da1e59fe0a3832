/*
 * Shows one text in a scaled text field. The constructor has `makeField` set up colour, scale and
 * place and then fills in the text; `initialize` only puts the field into the layer, so `setText`
 * works before that too.
 */
#include "whiteboard/drawing/TextLayer.h"

#include "runtime/text/TextField.h"

namespace aulivo {

namespace {

/// How much larger than usual the texts of a size code are.
double scaleOf(double sizeCode)
{
    static const std::map<double, double> scales{{1, 1}, {4, 2}, {5, 3}, {7, 4}, {9, 5}};
    const auto found = scales.find(sizeCode);
    // Code 3 is not in the table and gets 1.2, like any unknown code.
    return found == scales.end() ? 1.2 : found->second;
}

}  // namespace

std::shared_ptr<TextField> TextLayer::makeField(QRgb color, double sizeCode)
{
    const double scale = scaleOf(sizeCode);
    auto field = make<TextField>();
    field->setFormat({.colour = color, .leading = 0});
    field->setMultiline(true);
    field->setAutoSize(TextField::AutoSize::Left);
    field->setScaleX(scale);
    field->setScaleY(scale);
    // The shift grows with the scale: code 7 moves the field left by four margins.
    field->setPosition(-TextField::margin * scale, -10);
    return field;
}

TextLayer::TextLayer(const QString& text, QRgb color, double sizeCode) : _field(makeField(color, sizeCode))
{
    _field->setText(text);
}

void TextLayer::initialize()
{
    addChild(_field);
}

void TextLayer::setText(const QString& text)
{
    _field->setText(text);
}

}  // namespace aulivo
