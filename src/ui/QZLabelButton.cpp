/*
 * Makes text buttons whose width follows their label. create() dresses the cancelling button
 * first, then sets the label and measures it, so the width comes from the final font; align()
 * evens out a finished group.
 */
#include "ui/QZLabelButton.h"

#include "runtime/kit/FaceSkin.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

using QZMobileUtil::optimizeSize;

std::shared_ptr<QZLabelButton> QZLabelButton::create(const QString& label, bool isCancel)
{
    auto button = make<QZLabelButton>();
    if (isCancel)
        button->wearCancelLook();
    button->setLabel(label);
    button->fitLabel();
    return button;
}

void QZLabelButton::align(const std::vector<std::shared_ptr<QZLabelButton>>& buttons)
{
    // Widths of 80, 120 and 100 all become 120; an empty list is left alone.
    double widest = 0;
    for (const auto& button : buttons)
        widest = std::max(widest, button->width());
    for (const auto& button : buttons)
        button->setWidth(widest);
}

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
    // The button grows but never shrinks here: a shorter label leaves the width as it was.
    setWidth(std::max(width(), textWidth() + optimizeSize(20)));
}

}  // namespace aulivo
