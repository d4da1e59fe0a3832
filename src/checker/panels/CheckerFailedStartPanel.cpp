#include "checker/panels/CheckerFailedStartPanel.h"

#include "skins/SkinConst.h"

namespace aulivo {

void CheckerFailedStartPanel::initialize()
{
    CheckerPanel::initialize();
    addPicture(SkinConst::AccessErrorSkin());
    addText(_isAutoUrl ? Text::ERROR_OF_LOGIN_FAILURE : Text::ERROR_OF_MOBILE_URL, 0xC21515);
}

}  // namespace aulivo
