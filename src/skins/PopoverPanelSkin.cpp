/*
 * Holds the content of a popover and draws a filled frame around it, sized by the largest width
 * and height among its children.
 */
#include "skins/PopoverPanelSkin.h"

#include "skins/Palette.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

double PopoverPanelSkin::BORDER_SIZE()
{
    static const double size = QZMobileUtil::optimizeSize(8);
    return size;
}

void PopoverPanelSkin::setContent(const std::shared_ptr<QZContainer>& content)
{
    if (_content)
        removeChild(_content.get());
    _content = content;
    if (!content)
        return;
    addChild(content);
    // The content is drawn first, so that the frame is measured from its up-to-date size.
    content->drawNow();
    drawNow();  // its owner places the panel by the size of its frame
}

void PopoverPanelSkin::draw()
{
    double width = 0;
    double height = 0;
    for (int i = 0; i < childCount(); ++i) {
        width = std::max(width, childAt(i)->width());
        height = std::max(height, childAt(i)->height());
    }
    const double border = BORDER_SIZE();
    // Cuts off the alpha byte, as the opacity is given separately.
    const QRgb colour = palette::ink & 0xFFFFFF;
    graphics().clear();
    graphics().lineStyle(border, colour, 1, true);
    graphics().beginFill(colour);
    graphics().drawRect(-border, -border, width + 2 * border, height + 2 * border);
    graphics().endFill();
}

}  // namespace aulivo
