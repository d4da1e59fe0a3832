/*
 * Sets text buttons side by side, with the width of the row as its memory: a new button goes to x
 * = width(), and the row then grows to the end of that button plus a gap.
 */
#include "gallery/ButtonRow.h"

#include "runtime/input/PointerEvent.h"
#include "ui/QZLabelButton.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

void ButtonRow::add(const QString& label, const std::function<void()>& onClick)
{
    const auto button = make<QZLabelButton>();
    button->setLabel(label);
    button->fitLabel();
    button->addEventListener(PointerEvent::click, onClick);
    button->setPosition(width(), 0);
    addChild(button);
    setSize(button->x() + button->width() + QZMobileUtil::optimizeSize(10), button->height());
}

}  // namespace aulivo
