/*
 * Shows an item's label as centred text in the format of the cell's state. New formats just mark
 * the cell invalid, and draw() applies them.
 */
#include "runtime/kit/LabelCellRenderer.h"

namespace aulivo {

void LabelCellRenderer::initialize()
{
    CellRenderer::initialize();
    _field->setPointerEnabled(false);
    addChild(_field);
}

void LabelCellRenderer::setFormat(const TextFormat& format)
{
    _formats.set(format);
    invalidate();
}

void LabelCellRenderer::setFormat(const TextFormat& format, const QString& state)
{
    _formats.set(format, state);
    invalidate();
}

void LabelCellRenderer::draw()
{
    // A missing label empties the field, which may still hold an earlier item's text. Text and
    // format are both set before the size is measured.
    _field->setText(data()["label"].isMissing() ? QString() : data()["label"].toText());
    _field->setFormat(_formats.of(state()));
    _field->setWidth(std::min(_field->textWidth() + 2 * TextField::margin, width()));
    _field->setHeight(std::min(_field->textHeight() + 2 * TextField::margin, height()));
    _field->setPosition((width() - _field->width()) / 2, (height() - _field->height()) / 2);
}

}  // namespace aulivo
