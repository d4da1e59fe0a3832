/*
 * Shows the questionnaire that follows a recording and then leads on. The caller asks due() first;
 * on null it must find the way itself, as OndemandScreen::leave() does. Back and the right button
 * skip the answers but end in goToNextScreen() as well, where _isEnd chooses the exit.
 */
#include "screens/contents/OndemandExitFormEnqueteScreen.h"

#include "app/localData/LocalDataManager.h"
#include "business/questionnaires/OndemandMobileFormEnqueteModel.h"
#include "data/settings/OndemandDefine.h"
#include "screens/contents/OndemandDescriptionScreen.h"
#include "screens/leaveSeminar.h"
#include "screens/replaceScreen.h"

namespace aulivo {

std::shared_ptr<OndemandExitFormEnqueteScreen> OndemandExitFormEnqueteScreen::due(bool isEnd)
{
    const auto model = readModel<OndemandMobileFormEnqueteModel>(
        FormEnqueteModel::Type::After, OndemandDefine::getInstance()->afterFormEnqueteSources()[0]);
    return model ? make<OndemandExitFormEnqueteScreen>(model, Options{.rightButtonVisible = true}, isEnd) : nullptr;
}

void OndemandExitFormEnqueteScreen::didSubmit(int id)
{
    LocalDataManager::getInstance()->registAnsweredEnquete(gateway(), id);
}

void OndemandExitFormEnqueteScreen::goToNextScreen()
{
    if (_isEnd)
        exitFromLiveRoom(share(this));
    else
        replaceScreen(make<OndemandDescriptionScreen>());
}

}  // namespace aulivo
