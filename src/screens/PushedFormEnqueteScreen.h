#pragma once

#include "components/questionnaires/FormEnqueteScreen.h"

namespace aulivo {

/// A questionnaire that is a screen of its own.
class PushedFormEnqueteScreen : public FormEnqueteScreen {
public:
    using FormEnqueteScreen::FormEnqueteScreen;

    void willStackPush() override;
    void willStackPop() override;
    void didStackPop() override { destroy(); }

protected:
    /// Of an entry of the settings, {id, xml}; none when that is no questionnaire.
    [[nodiscard]] static std::shared_ptr<FormEnqueteModel> readModel(FormEnqueteModel::Type type, const Value& source);

    virtual void goToBackScreen() = 0;
};

}  // namespace aulivo
