/*
 * Shows a picture and one of two error texts, chosen by the flag given to the constructor.
 */
#include "checker/panels/CheckerFailedStartPanel.h"

#include "skins/SkinConst.h"

namespace aulivo {

void CheckerFailedStartPanel::initialize()
{
    CheckerPanel::initialize();
    addPicture(SkinConst::AccessErrorSkin());
    addText(_isAutoUrl ? "ERROR_OF_LOGIN_FAILURE"_text : "ERROR_OF_MOBILE_URL"_text, 0xC21515);
}

}  // namespace aulivo
