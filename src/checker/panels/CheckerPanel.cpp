/*
 * Stacks parts in one column between two spacers. Parts go in ahead of the lower spacer, so the
 * order of the add calls is the order on the screen. On layout, labels are wrapped first, then
 * fitParts sizes what depends on the panel, and the container places everything last.
 */
#include "checker/panels/CheckerPanel.h"

#include "app/parts.h"
#include "checker/panels/CheckerPanelEvent.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

using QZMobileUtil::optimizeSize;

void CheckerPanel::initialize()
{
    QZContainer::initialize();
    containment = Containment::Uncontained;  // the screen sizes it
    addChild(make<Spacer>(100));
    addChild(_roomBelow);
    setPadding(optimizeSize(14));
}

void CheckerPanel::addPart(const std::shared_ptr<Node>& part)
{
    // Looks for the lower spacer among the children, so initialize must have run before a part is
    // added.
    addChildAt(part, childIndex(_roomBelow.get()));
}

std::shared_ptr<QZLabel> CheckerPanel::addLabel(Text text, double designSize, QRgb colour)
{
    const TextFormat format = QZMobileUtil::boldText(designSize, colour, TextFormat::Align::Center);
    const auto label = parts::addLabel(*this, format, text, Containment::Contained);
    label->setPointerEnabled(false);
    addPart(label);
    // Kept so that layout can wrap the text anew whenever the width changes.
    _labels.push_back(label);
    return label;
}

std::shared_ptr<QZLabel> CheckerPanel::addTitle(Text title, QRgb colour)
{
    return addLabel(title, 22, colour);
}

std::shared_ptr<QZLabel> CheckerPanel::addText(Text text, QRgb colour)
{
    return addLabel(text, 16, colour);
}

std::shared_ptr<PushButton> CheckerPanel::addButton(const SkinClassSet& skin, const QString& eventType)
{
    // Captures the event type by value, since the press comes long after the caller's reference
    // may be gone.
    const auto press = [this, eventType] { dispatchEvent(make<CheckerPanelEvent>(eventType)); };
    const auto button = parts::addButton(*this, skin, {this, press}, Containment::Contained);
    addPart(button);
    return button;
}

void CheckerPanel::addPicture(const SkinClassSet& skin)
{
    addPart(parts::addPicture(*this, skin, Containment::Contained));
}

double CheckerPanel::textWidth() const
{
    return width() - 2 * optimizeSize(20);
}

double CheckerPanel::heightLeftFor(const Component& part) const
{
    // Each other row costs its height and one padding. With a height of 500, a padding of 14 and
    // rows of 40 and 60, this gives 486, then 432, then 358, and 344 at the end.
    double left = height() - padding();
    for (int i = 0; i < childCount(); ++i) {
        const auto other = std::dynamic_pointer_cast<Component>(childAt(i));
        // Skips the part itself, whose old height must not count, and whatever is hidden,
        // uncontained or has a layoutSize.
        const bool isInRow = other && other.get() != &part && other->isVisible() && other->layoutSize == 0 &&
                             other->containment == Containment::Contained;
        if (isInRow)
            left -= other->height() + padding();
    }
    return left - padding();
}

void CheckerPanel::layout()
{
    // Without a width, textWidth would be negative, so wrapping and fitting wait until there is
    // one.
    if (width() > 0) {
        for (const auto& label : _labels)
            label->wrapWithin(textWidth());
        fitParts();
    }
    QZContainer::layout();
}

void CheckerPanel::destroy()
{
    for (int i = 0; i < childCount(); ++i) {
        if (const auto part = std::dynamic_pointer_cast<Component>(childAt(i)))
            part->destroy();
    }
    removeAllChildren();
    QZContainer::destroy();
}

}  // namespace aulivo
