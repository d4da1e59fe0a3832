#pragma once

#include "screens/PushedFormEnqueteScreen.h"

namespace aulivo {

/// The questionnaire after a recording. It may be skipped.
class OndemandExitFormEnqueteScreen final : public PushedFormEnqueteScreen {
public:
    OndemandExitFormEnqueteScreen(std::shared_ptr<FormEnqueteModel> model, const Options& options, bool isEnd)
        : PushedFormEnqueteScreen(std::move(model), options), _isEnd(isEnd)
    {
    }

    /// `isEnd`: the viewer is through with the recording, else goes back to its description. None without a
    /// questionnaire, or when it can't be read.
    [[nodiscard]] static std::shared_ptr<OndemandExitFormEnqueteScreen> due(bool isEnd);

protected:
    void didSubmit(int id) override;
    void goToNextScreen() override;
    void goToBackScreen() override { goToNextScreen(); }
    void onClickRightButton() override { goToNextScreen(); }

private:
    const bool _isEnd;
};

}  // namespace aulivo
