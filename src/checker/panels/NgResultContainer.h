#pragma once

#include "checker/panels/BaseResultContainer.h"

namespace aulivo {

/// Seminars will hardly arrive.
class NgResultContainer final : public BaseResultContainer {
protected:
    void initialize() override
    {
        BaseResultContainer::initialize();
        addTitle(Text::LABEL_TITLE_TOTAL_NG_CHECKER, NG_COLOR);
        addPicture(SkinConst::CheckResultIconSkin());
        addText(Text::LABEL_DESC_TOTAL_NG_CHECKER);
        createShowDetailedResultButton();
    }
};

}  // namespace aulivo
