/*
 * Shows the questionnaire that precedes a live seminar, then leads on to the name entry or back to
 * the main screen.
 */
#include "screens/LiveFrontFormEnqueteScreen.h"

#include "app/localData/LocalDataManager.h"
#include "business/questionnaires/LiveFormEnqueteModel.h"
#include "data/settings/LiveDefine.h"
#include "screens/LiveNameInputScreen.h"
#include "screens/goToMainScreen.h"
#include "screens/replaceScreen.h"

namespace aulivo {

std::shared_ptr<LiveFrontFormEnqueteScreen> LiveFrontFormEnqueteScreen::due()
{
    // Only the first source counts. readModel() gives null for an answered or unreadable one, and
    // so does this method.
    const auto model = readModel<LiveFormEnqueteModel>(FormEnqueteModel::Type::Before,
                                                       LiveDefine::getInstance()->beforeFormEnqueteSources()[0]);
    return model ? make<LiveFrontFormEnqueteScreen>(model, Options{}) : nullptr;
}

void LiveFrontFormEnqueteScreen::didSubmit(int id)
{
    // A rehearsal leaves no record, so the same form is due again next time.
    if (!LiveDefine::getInstance()->isRehearsal())
        LocalDataManager::getInstance()->registAnsweredEnquete(gateway(), id);
}

void LiveFrontFormEnqueteScreen::goToNextScreen()
{
    replaceScreen(make<LiveNameInputScreen>());
}

void LiveFrontFormEnqueteScreen::goToBackScreen()
{
    goToMainScreen();
}

}  // namespace aulivo
