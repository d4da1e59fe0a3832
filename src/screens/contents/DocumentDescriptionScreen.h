/*
 * Answers the questions the description page leaves open, for a stored document. The start
 * button's look and the ways back stay those of the base class.
 */
#pragma once

#include "screens/contents/ContentsDescriptionScreen.h"

namespace aulivo {

/// What the present document is.
class DocumentDescriptionScreen final : public ContentsDescriptionScreen {
protected:
    [[nodiscard]] SkinClassSet titleIconSkinClassSet() const override;
    [[nodiscard]] QString titleStr() const override;
    [[nodiscard]] QString subTitleStr() const override;
    [[nodiscard]] QString descriptionStr() const override;
    [[nodiscard]] std::shared_ptr<QZScreen> nextScreen() const override;
};

}  // namespace aulivo
