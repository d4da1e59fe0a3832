#include "screens/PushedFormEnqueteScreen.h"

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

}  // namespace aulivo
