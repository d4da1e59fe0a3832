#include "skins/ModalViewBackgroundSkin.h"

namespace aulivo {

void ModalViewBackgroundSkin::initialize()
{
    QZScreen::initialize();
    containment = Containment::Uncontained;  // its layer would put it in the middle of what the window was before
    setUseClippping(true);
    setBackground(0x000000, 0.7);
}

}  // namespace aulivo
