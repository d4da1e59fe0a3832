/*
 * Listens for the back key from push to pop, and looks up by gateway and id whether a
 * questionnaire has been answered.
 */
#include "screens/PushedFormEnqueteScreen.h"

#include "app/localData/LocalDataManager.h"
#include "screens/observeBackKey.h"

namespace aulivo {

void PushedFormEnqueteScreen::willStackPush()
{
    observeBackKey(this, [this] { goToBackScreen(); });
}

void PushedFormEnqueteScreen::willStackPop()
{
    NotificationCenter::getDefaultCenter()->removeObserver(this);
}

bool PushedFormEnqueteScreen::isAnswered(int id)
{
    return LocalDataManager::getInstance()->isAnsweredEnquete(gateway(), id);
}

}  // namespace aulivo
