/*
 * Declares a description screen that takes its title, texts and button from a single content, and
 * leaves the start to a QidContentsStarter.
 */
#pragma once

#include "account/contents/QidContentsData.h"
#include "screens/contents/ContentsDescriptionScreen.h"

namespace aulivo {

class QidContentsStarter;
class QidHideSpinner;

/// What the content is that the user has picked from those of the account.
class QidContentsDescriptionScreen final : public ContentsDescriptionScreen {
public:
    QidContentsDescriptionScreen();

    void willStackPop() override;
    void layout() override;

protected:
    void initialize() override;

    [[nodiscard]] QString titleStr() const override { return _content->title; }
    [[nodiscard]] QString subTitleStr() const override;
    [[nodiscard]] QString descriptionStr() const override { return _content->description; }
    [[nodiscard]] SkinClassSet startButtonSkin() const override;

    void onClickStartButton() override;
    void nApplicationBackButtonClickHandler() override;

private:
    void goToNewList();

    // Set once in the constructor and used without a null check, so a content has to be selected
    // before the screen is made.
    std::shared_ptr<QidContentsData> _content;
    std::shared_ptr<QidHideSpinner> _spinner;
    // Empty until initialize(), like the spinner; the handlers for taps, back and removal rely on
    // it being there.
    std::shared_ptr<QidContentsStarter> _starter;
};

}  // namespace aulivo
