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
    /// Of an entry of the settings, {id, xml}. None when that is no questionnaire, or one that comes first and has been
    /// answered already.
    template <std::derived_from<FormEnqueteModel> Model>
    [[nodiscard]] static std::shared_ptr<FormEnqueteModel> readModel(FormEnqueteModel::Type type, const Value& source)
    {
        const int id = source["id"].toInt32();
        if (source.isNothing() || (type == FormEnqueteModel::Type::Before && isAnswered(id)))
            return nullptr;
        auto model = make<Model>(type);
        return model->setFormEnqueteDataByXml(source["xml"].toText(), id) ? model : nullptr;
    }

    virtual void goToBackScreen() = 0;

private:
    [[nodiscard]] static bool isAnswered(int id);
};

}  // namespace aulivo
