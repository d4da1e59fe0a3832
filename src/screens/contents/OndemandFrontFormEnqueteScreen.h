#pragma once

#include "screens/PushedFormEnqueteScreen.h"

namespace aulivo {

/// The questionnaire ahead of a recording. Who has answered it once isn't asked again.
class OndemandFrontFormEnqueteScreen final : public PushedFormEnqueteScreen {
public:
    using PushedFormEnqueteScreen::PushedFormEnqueteScreen;

    [[nodiscard]] static std::shared_ptr<OndemandFrontFormEnqueteScreen> due();  ///< or none
    /// Asks for the user's name, if the recording wants it, or enters.
    [[nodiscard]] static std::shared_ptr<QZScreen> screenAfterIt();

protected:
    void didSubmit(int id) override;
    void goToNextScreen() override;
    void goToBackScreen() override;
};

}  // namespace aulivo
