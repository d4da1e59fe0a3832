/*
 * Makes InvokeDataManager forget its data, then replaces the present screen with the main one.
 */
#include "screens/goToMainScreen.h"

#include "app/Aulivo.h"
#include "app/InvokeDataManager.h"
#include "screens/replaceScreen.h"

namespace aulivo {

void goToMainScreen()
{
    InvokeDataManager::forget();
    replaceScreen(Aulivo::rootScreen()->mainScreen());
}

}  // namespace aulivo
