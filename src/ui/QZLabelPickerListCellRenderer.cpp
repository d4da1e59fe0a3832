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

}  // namespace aulivo
