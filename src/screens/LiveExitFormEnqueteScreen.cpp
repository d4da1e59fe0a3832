/*
 * Offers the questionnaire that follows a seminar, if its model can be read, and leaves the live
 * room once it is done or skipped.
 */
#include "screens/LiveExitFormEnqueteScreen.h"

#include "business/questionnaires/LiveFormEnqueteModel.h"
#include "data/settings/LiveDefine.h"
#include "screens/leaveSeminar.h"

namespace aulivo {

std::shared_ptr<LiveExitFormEnqueteScreen> LiveExitFormEnqueteScreen::due()
{
    const auto model = readModel<LiveFormEnqueteModel>(FormEnqueteModel::Type::After,
                                                       LiveDefine::getInstance()->afterFormEnqueteSources()[0]);
    // Callers must expect null, which means there is nothing to ask.
    return model ? make<LiveExitFormEnqueteScreen>(model, Options{.rightButtonVisible = true}) : nullptr;
}

void LiveExitFormEnqueteScreen::goToNextScreen()
{
    exitFromLiveRoom(share(this));
}

}  // namespace aulivo
