#include "skins/ModalViewBackgroundSkin.h"

namespace aulivo {

void ModalViewBackgroundSkin::initialize()
{
    QZScreen::initialize();
    setUseClippping(true);
    setBackgroundColors({0x000000});
    setBackgroundAlphas({0.7});
    setBackgroundVisible(true);
}

}  // namespace aulivo
