#include "runtime/kit/Control.h"

namespace aulivo {

void Control::setSize(double width, double height)
{
    // Layouts also set a child to the size that it has: that gives it no size of its own.
    _hasOwnWidth |= width != this->width();
    _hasOwnHeight |= height != this->height();
    Component::setSize(width, height);
    arrange();
}

void Control::setEnabled(bool enabled)
{
    if (enabled == isEnabled())
        return;
    Component::setEnabled(enabled);
    showState();
}

void Control::fit()
{
    const QSizeF natural = naturalSize();
    const bool hasOwnWidth = _hasOwnWidth;
    const bool hasOwnHeight = _hasOwnHeight;
    setSize(hasOwnWidth ? width() : natural.width(), hasOwnHeight ? height() : natural.height());
    _hasOwnWidth = hasOwnWidth;
    _hasOwnHeight = hasOwnHeight;
}

}  // namespace aulivo
