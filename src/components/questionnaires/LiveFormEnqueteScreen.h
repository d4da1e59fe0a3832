#pragma once

#include "components/questionnaires/FormEnqueteScreen.h"

namespace aulivo {

/// The questionnaire that the presenter starts during a live seminar: a popup over the room.
class LiveFormEnqueteScreen final : public FormEnqueteScreen {
public:
    LiveFormEnqueteScreen(const std::shared_ptr<FormEnqueteData>& data, int id);

    void sendForceAnswer();  ///< whatever has been answered, without a word to the user; not twice

protected:
    void didSubmit(int id) override;
    void thank(const std::function<void()>& next) override;
    void goToNextScreen() override { destroy(); }
};

}  // namespace aulivo
