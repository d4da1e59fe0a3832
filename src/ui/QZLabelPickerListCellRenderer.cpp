/*
 * Draws a picker row's text in the middle of its cell, shrunk where it is too wide.
 */
#include "ui/QZLabelPickerListCellRenderer.h"

#include "ui/QZMobileUtil.h"

namespace aulivo {

void QZLabelPickerListCellRenderer::initialize()
{
    LabelCellRenderer::initialize();
    textField()->embedFonts = QZMobileUtil::DEFAULT_EMBED_FONTS;
    TextFormat format = QZMobileUtil::createTextFormat();
    format.size = QZMobileUtil::optimizeSize(18);
    setFormat(format);
}

void QZLabelPickerListCellRenderer::draw()
{
    LabelCellRenderer::draw();
    if (width() <= 0)
        return;
    TextField& text = *textField();
    text.setWidth(text.textWidth() + 2 * TextField::margin);
    // The cap of 1 keeps short text at its own size; text 100 wide in a column of 80 shrinks to
    // 0.8 in both directions.
    const double scale = std::min(1.0, width() / text.width());
    text.setScaleX(scale);
    text.setScaleY(scale);
    text.setPosition((width() - text.width() * scale) / 2, (height() - text.height() * scale) / 2);
}

}  // namespace aulivo
