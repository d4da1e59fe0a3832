#pragma once

#include "checker/panels/CheckerPanel.h"
#include "checker/panels/CheckerPanelEvent.h"
#include "skins/SkinConst.h"

namespace aulivo {

/// Base of what a check may come to: a verdict, what it means, and a button that leads to the report.
class BaseResultContainer : public CheckerPanel {
protected:
    static constexpr QRgb GOOD_COLOR = 0x0199B1;
    static constexpr QRgb NG_COLOR = 0xD22727;

    void createShowDetailedResultButton()
    {
        addButton(SkinConst::ResultButtonSkin(), CheckerPanelEvent::CLICKED_SHOW_DETAILED_RESULT_BUTTON);
    }
};

}  // namespace aulivo
