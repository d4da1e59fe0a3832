#include "screens/goToMainScreen.h"

#include "app/Aulivo.h"
#include "screens/replaceScreen.h"

namespace aulivo {

void goToMainScreen()
{
    replaceScreen(Aulivo::rootScreen()->mainScreen());
}

}  // namespace aulivo
