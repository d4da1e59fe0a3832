/*
 * Adds a page label to the player bar and sets title, label and end button in one row. A new label
 * text triggers a layout, since its width decides where the label begins and how much room the
 * title has.
 */
#include "components/document/DocumentControlPanelComponent.h"

#include "app/OndemandSizeUtil.h"
#include "data/settings/DocumentDefine.h"
#include "ui/QZLabel.h"
#include "ui/parts.h"

namespace aulivo {

using OndemandSizeUtil::optimizeSize;

void DocumentControlPanelComponent::initialize()
{
    PlayerBar::initialize();
    _pageLabel = parts::addLabel(*this, OndemandSizeUtil::plainText(20, 0xFFFFFF));
    setTitle(DocumentDefine::getInstance()->documentTitle());
}

void DocumentControlPanelComponent::updatePageInfo(const QString& label)
{
    _pageLabel->setText(label);
    layout();
}

void DocumentControlPanelComponent::layout()
{
    PlayerBar::layout();
    if (!_pageLabel || width() <= 0)
        return;
    const double top = optimizeSize(17.5);
    endButton->setPosition(width() - gap() - endButton->width(), top);
    const double textTop = top + endButton->height() / 2 - _pageLabel->textMiddle();
    // Places go from right to left. With a width of 600, a gap of 10, a button of 40 and a label
    // of 60, the button stands at 550, the label at 480, and 460 remain for the title.
    _pageLabel->setPosition(endButton->x() - gap() - _pageLabel->width(), textTop);
    placeTitle(gap(), textTop, _pageLabel->x() - 2 * gap());
}

}  // namespace aulivo
