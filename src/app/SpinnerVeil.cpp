/*
 * Fills its background with translucent black and keeps a spinner picture centred whenever it is
 * laid out.
 */
#include "app/SpinnerVeil.h"

#include "app/parts.h"

namespace aulivo {

void SpinnerVeil::initialize()
{
    QZContainer::initialize();
    containment = Containment::Uncontained;
    setBackground(0x000000, _darkness);
    _spinner = parts::addPicture(*this, SkinConst::SpinnerSkin());
}

void SpinnerVeil::layout()
{
    QZContainer::layout();
    // The spinner is missing until initialize() has added it, and a layout may come earlier.
    if (_spinner)
        _spinner->setPosition((width() - _spinner->width()) / 2, (height() - _spinner->height()) / 2);
}

}  // namespace aulivo
