#pragma once

#include "checker/panels/BaseResultContainer.h"

namespace aulivo {

/// Nothing is in the way of watching seminars.
class GoodResultContainer final : public BaseResultContainer {
protected:
    void initialize() override
    {
        BaseResultContainer::initialize();
        addTitle(Text::LABEL_TITLE_TOTAL_GOOD_CHECKER, GOOD_COLOR);
        addText(Text::LABEL_DESC_TOTAL_GOOD_CHECKER);
        createShowDetailedResultButton();
    }
};

}  // namespace aulivo
