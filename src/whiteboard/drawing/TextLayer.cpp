#include "whiteboard/drawing/TextLayer.h"

#include "runtime/text/TextField.h"

namespace aulivo {

double TextLayer::scaleOf(double sizeCode)
{
    static const std::map<double, double> scales{{1, 1}, {4, 2}, {5, 3}, {7, 4}, {9, 5}};
    const auto found = scales.find(sizeCode);
    return found == scales.end() ? 1.2 : found->second;
}

TextLayer::TextLayer(const QString& text, QRgb color, double sizeCode) : _field(make<TextField>())
{
    const double scale = scaleOf(sizeCode);
    _field->setFormat({.colour = color, .leading = 0});
    _field->setMultiline(true);
    _field->setAutoSize(TextField::AutoSize::Left);
    _field->setScaleX(scale);
    _field->setScaleY(scale);
    _field->setPosition(-TextField::margin * scale, -10);  // as the senders' entry fields lie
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
