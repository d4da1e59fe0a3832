#include "ui/QZLabelButton.h"

#include "runtime/kit/FaceSkin.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

using QZMobileUtil::optimizeSize;

void QZLabelButton::initialize()
{
    LabelButton::initialize();
    TextFormat format = QZMobileUtil::createBoldTextFormat();
    setFormat(format);
    format.colour = 0xFFFFFF;
    setFormat(format, ControlState::down);
    setFormat(format, ControlState::downSelected);
    textField()->embedFonts = QZMobileUtil::DEFAULT_EMBED_FONTS;
    setHeight(optimizeSize(44));
}

void QZLabelButton::wearCancelLook()
{
    TextFormat format = QZMobileUtil::createBoldTextFormat();
    format.colour = 0xFFFFFF;
    setSkin(make<FaceSkin>(FaceSkin::Look::RoundedBlack));
    setFormat(format);
    setHeight(optimizeSize(44));
}

void QZLabelButton::fitLabel()
{
    setWidth(std::max(width(), textWidth() + optimizeSize(20)));
}

}  // namespace aulivo
