#include "screens/PushedFormEnqueteScreen.h"

#include "app/SeminarNotificationNames.h"
#include "core/NotificationCenter.h"

namespace aulivo {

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
