/*
 * Runs the questionnaire window as a popup in a live room, where its end can also come from
 * outside through sendForceAnswer().
 */
#include "components/questionnaires/LiveFormEnqueteScreen.h"

#include "business/questionnaires/LiveFormEnqueteModel.h"
#include "business/questionnaires/LiveOnAirFormEnqueteModel.h"
#include "components/questionnaires/FormEnquetePanelComponent.h"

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
    : FormEnqueteScreen(modelOf(data, id), {.size = 0.8})
{
}

void LiveFormEnqueteScreen::sendForceAnswer()
{
    if (!model()->isReceiving() || !enquetePanel())
        return;
    // Without listeners the outcome of this forced sending brings up no veil, thanks or error
    // sheet in a window about to close.
    model()->removeEventListenersOf(this);
    enquetePanel()->sendForceAnswer();
    model()->sendForceAnswer(gateway());
}

void LiveFormEnqueteScreen::didSubmit(int id)
{
    LiveOnAirFormEnqueteModel::rememberAnswered(id);
}

/// Over the room again: the last word may be passed over.
void LiveFormEnqueteScreen::thank(const std::function<void()>& /*next*/)
{
    // goToNextScreen() destroys the window and withdraws its sheet, so the thanks must come after
    // it, and this reference keeps the object alive until then.
    const auto self = share(this);
    goToNextScreen();
    FormEnqueteScreen::thank({});
}

}  // namespace aulivo
