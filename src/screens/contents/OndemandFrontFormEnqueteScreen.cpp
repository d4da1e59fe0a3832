/*
 * Puts a questionnaire ahead of a recording, then goes on to the name input or straight to
 * entering. due() gives null when no model could be read. Back leads to the main screen here, not
 * onward as in the questionnaire after a recording.
 */
#include "screens/contents/OndemandFrontFormEnqueteScreen.h"

#include "app/localData/LocalDataManager.h"
#include "business/questionnaires/OndemandMobileFormEnqueteModel.h"
#include "data/settings/OndemandDefine.h"
#include "screens/contents/EnterToOndemandProcessScreen.h"
#include "screens/contents/OndemandNameInputScreen.h"
#include "screens/goToMainScreen.h"
#include "screens/replaceScreen.h"

namespace aulivo {

std::shared_ptr<OndemandFrontFormEnqueteScreen> OndemandFrontFormEnqueteScreen::due()
{
    const auto model = readModel<OndemandMobileFormEnqueteModel>(
        FormEnqueteModel::Type::Before, OndemandDefine::getInstance()->beforeFormEnqueteSources()[0]);
    return model ? make<OndemandFrontFormEnqueteScreen>(model, Options{}) : nullptr;
}

std::shared_ptr<QZScreen> OndemandFrontFormEnqueteScreen::screenAfterIt()
{
    // OndemandNameInputScreen goes on to EnterToOndemandProcessScreen itself, so both branches end
    // there. The method is static, so the same choice can be made without a questionnaire.
    if (OndemandDefine::getInstance()->useUserNameInput())
        return make<OndemandNameInputScreen>();
    return make<EnterToOndemandProcessScreen>();
}

void OndemandFrontFormEnqueteScreen::didSubmit(int id)
{
    LocalDataManager::getInstance()->registAnsweredEnquete(gateway(), id);
}

void OndemandFrontFormEnqueteScreen::goToNextScreen()
{
    replaceScreen(screenAfterIt());
}

void OndemandFrontFormEnqueteScreen::goToBackScreen()
{
    goToMainScreen();
}

}  // namespace aulivo
