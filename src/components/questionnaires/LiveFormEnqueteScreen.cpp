#include "components/questionnaires/LiveFormEnqueteScreen.h"

#include "business/questionnaires/LiveFormEnqueteModel.h"
#include "components/questionnaires/FormEnquetePanelComponent.h"
#include "core/DeviceTypeUtils.h"
#include "ui/QZMobileApplication.h"

namespace aulivo {
namespace {

std::shared_ptr<FormEnqueteModel> modelOf(const std::shared_ptr<FormEnqueteData>& data, int id)
{
    auto model = make<LiveFormEnqueteModel>(FormEnqueteModel::Type::During);
    model->setFormEnqueteData(data, id);
    return model;
}

}  // namespace

LiveFormEnqueteScreen::LiveFormEnqueteScreen(const std::shared_ptr<FormEnqueteData>& data, int id)
    : FormEnqueteScreen(modelOf(data, id), {.size = DeviceTypeUtils::isSmartPhone() ? 1 : 0.8})
{
}

void LiveFormEnqueteScreen::sendForceAnswer()
{
    if (!model()->isReceiving() || !enquetePanel())
        return;
    model()->removeEventListenersOf(this);
    enquetePanel()->sendForceAnswer();
    model()->sendForceAnswer(gateway());
}

void LiveFormEnqueteScreen::coverScreen(bool covers)
{
    const auto application = QZMobileApplication::getInstance();
    const auto self = std::static_pointer_cast<QZScreen>(share(this));
    if (covers)
        application->showPopupView(self);
    else
        application->hidePopupView(self);
}

}  // namespace aulivo
