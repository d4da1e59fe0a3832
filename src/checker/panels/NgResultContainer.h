/*
 * Fills a result container with a title in NG_COLOR, a picture, a text and the button for details,
 * in the order of the calls.
 */
#pragma once

#include "checker/panels/BaseResultContainer.h"

namespace aulivo {

/// Seminars will hardly arrive.
class NgResultContainer final : public BaseResultContainer {
protected:
    void initialize() override
    {
        BaseResultContainer::initialize();
        addTitle("LABEL_TITLE_TOTAL_NG_CHECKER"_text, NG_COLOR);
        addPicture(SkinConst::CheckResultIconSkin());
        addText("LABEL_DESC_TOTAL_NG_CHECKER"_text);
        createShowDetailedResultButton();
    }
};

}  // namespace aulivo
