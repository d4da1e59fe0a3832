#include "account/QidHideSpinner.h"

#include "app/parts.h"

namespace aulivo {

void QidHideSpinner::initialize()
{
    QZContainer::initialize();
    containment = Containment::Uncontained;
    setBackgroundColors({0x000000});
    setBackgroundAlphas({0.6});
    setBackgroundVisible(true);
    _spinner = parts::addPicture(*this, SkinConst::SpinnerSkin());
}

void QidHideSpinner::layout()
{
    QZContainer::layout();
    if (_spinner)
        _spinner->setPosition((width() - _spinner->width()) / 2, (height() - _spinner->height()) / 2);
}

}  // namespace aulivo
