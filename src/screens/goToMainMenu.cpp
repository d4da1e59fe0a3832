/*
 * Returns to the main screen without touching InvokeDataManager, unlike goToMainScreen().
 */
#include "screens/goToMainMenu.h"

#include "app/Aulivo.h"
#include "screens/replaceScreen.h"

namespace aulivo {

void goToMainMenu()
{
    replaceScreen(Aulivo::rootScreen()->mainScreen());
}

}  // namespace aulivo
