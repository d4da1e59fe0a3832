#pragma once

#include "checker/panels/BaseResultContainer.h"

namespace aulivo {

/// Nothing is in the way of watching seminars.
class GoodResultContainer final : public BaseResultContainer {
protected:
    void initialize() override
    {
        BaseResultContainer::initialize();
        addTitle("LABEL_TITLE_TOTAL_GOOD_CHECKER"_text, GOOD_COLOR);
        addText("LABEL_DESC_TOTAL_GOOD_CHECKER"_text);
        createShowDetailedResultButton();
    }
};

}  // namespace aulivo
