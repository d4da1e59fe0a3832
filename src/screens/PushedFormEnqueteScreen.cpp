#include "screens/PushedFormEnqueteScreen.h"

#include "app/SeminarNotificationNames.h"
#include "business/questionnaires/LiveFormEnqueteModel.h"
#include "core/NotificationCenter.h"

namespace aulivo {

std::shared_ptr<FormEnqueteModel> PushedFormEnqueteScreen::readModel(FormEnqueteModel::Type type, const Value& source)
{
    if (source.isNothing())
        return nullptr;
    auto model = make<LiveFormEnqueteModel>(type);
    return model->setFormEnqueteDataByXml(source["xml"].toText(), source["id"].toInt32()) ? model : nullptr;
}

void PushedFormEnqueteScreen::willStackPush()
{
    NotificationCenter::getDefaultCenter()->addObserver({this, [this](const Notification&) { goToBackScreen(); }},
                                                        SeminarNotificationNames::nApplicationBackButtonClick);
}

void PushedFormEnqueteScreen::willStackPop()
{
    NotificationCenter::getDefaultCenter()->removeObserver(this);
}

}  // namespace aulivo
