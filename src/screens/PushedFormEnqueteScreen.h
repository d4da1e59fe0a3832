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
    template <std::derived_from<FormEnqueteModel> Model>
    [[nodiscard]] static std::shared_ptr<FormEnqueteModel> readModel(FormEnqueteModel::Type type, const Value& source)
    {
        if (source.isNothing())
            return nullptr;
        auto model = make<Model>(type);
        return model->setFormEnqueteDataByXml(source["xml"].toText(), source["id"].toInt32()) ? model : nullptr;
    }

    virtual void goToBackScreen() = 0;
};

}  // namespace aulivo
