#pragma once

#include "screens/PushedFormEnqueteScreen.h"

namespace aulivo {

/// The questionnaire ahead of a live seminar. Who has answered it once isn't asked again.
class LiveFrontFormEnqueteScreen final : public PushedFormEnqueteScreen {
public:
    using PushedFormEnqueteScreen::PushedFormEnqueteScreen;

    [[nodiscard]] static std::shared_ptr<LiveFrontFormEnqueteScreen> due();  ///< or none

protected:
    void didSubmit(int id) override;
    void goToNextScreen() override;
    void goToBackScreen() override;
};

}  // namespace aulivo
