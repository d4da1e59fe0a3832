/*
 * Fills the column with a title, a text and the start button, and puts a link in the bottom left
 * corner. Button and link only dispatch events.
 */
#include "checker/panels/CheckerStartPanel.h"

#include "app/parts.h"
#include "checker/panels/CheckerPanelEvent.h"
#include "runtime/input/PointerEvent.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

using QZMobileUtil::optimizeSize;

void CheckerStartPanel::initialize()
{
    CheckerPanel::initialize();
    addTitle("LABEL_TITLE_START_CHECKER"_text);
    addText("LABEL_DESC_START_CHECKER"_text);
    addButton(SkinConst::StartButtonSkin(), CheckerPanelEvent::CLICKED_START_BUTTON);

    TextFormat link = QZMobileUtil::createTextFormat({.underline = true});
    link.size = optimizeSize(14);
    link.colour = 0x666666;
    // Doesn't go through addPart like the texts above, so layout has to place it.
    _shiftAdvancedModeLabel = parts::addLabel(*this, link, "LABEL_ADVANCED_CHECK_BUTTON"_text);
    _shiftAdvancedModeLabel->addEventListener(
        PointerEvent::click,
        {this, [this] { dispatchEvent(make<CheckerPanelEvent>(CheckerPanelEvent::CLICKED_ADVANCED_MODE_BUTTON)); }});
}

void CheckerStartPanel::layout()
{
    CheckerPanel::layout();
    // There is no link before initialize has made it.
    if (!_shiftAdvancedModeLabel)
        return;
    const double margin = optimizeSize(10);
    // With a height of 400, a label 20 high and a margin of 10, the label's top is at 370.
    _shiftAdvancedModeLabel->setPosition(margin, height() - _shiftAdvancedModeLabel->height() - margin);
}

}  // namespace aulivo
