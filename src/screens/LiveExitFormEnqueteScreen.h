#pragma once

#include "screens/PushedFormEnqueteScreen.h"

namespace aulivo {

/// The questionnaire after a live seminar. It may be skipped.
class LiveExitFormEnqueteScreen final : public PushedFormEnqueteScreen {
public:
    using PushedFormEnqueteScreen::PushedFormEnqueteScreen;

    [[nodiscard]] static std::shared_ptr<LiveExitFormEnqueteScreen> due();  ///< none when it can't be read

protected:
    void goToNextScreen() override;
    void goToBackScreen() override { goToNextScreen(); }
    void onClickRightButton() override { goToNextScreen(); }
};

}  // namespace aulivo
