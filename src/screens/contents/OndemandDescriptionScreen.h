/*
 * Adapts the common description screen to a recording. It keeps no data of its own, so each
 * override asks its source afresh.
 */
#pragma once

#include "screens/contents/ContentsDescriptionScreen.h"

namespace aulivo {

/// What the present recording is.
class OndemandDescriptionScreen final : public ContentsDescriptionScreen {
protected:
    [[nodiscard]] QString titleStr() const override;
    [[nodiscard]] QString subTitleStr() const override;
    [[nodiscard]] QString descriptionStr() const override;
    [[nodiscard]] std::shared_ptr<QZScreen> nextScreen() const override;
};

}  // namespace aulivo
