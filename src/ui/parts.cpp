/*
 * Builds labels and scroll panels, adds them to the given parent and returns them for the caller
 * to place. The two filters share one soft shadow and differ in colour alone.
 */
#include "ui/parts.h"

#include "ui/QZMobileUtil.h"
#include "ui/QZScrollPanel.h"

namespace aulivo {
namespace {

Filter softCopy(QColor colour)
{
    using QZMobileUtil::optimizeSize;
    return Filter::dropShadow(optimizeSize(2), 90, colour, optimizeSize(15), 1.2);
}

}  // namespace

std::shared_ptr<QZLabel> parts::addLabel(Node& parent, const TextFormat& format, const QString& text,
                                         Containment containment)
{
    auto label = make<QZLabel>();
    label->containment = containment;
    label->setFormat(format);
    label->setText(text);
    parent.addChild(label);
    return label;
}

std::shared_ptr<QZScrollPanel> parts::addScrollPanel(Node& parent, const std::shared_ptr<Node>& content,
                                                     std::optional<QRgb> markedOnGround)
{
    auto panel = make<QZScrollPanel>();
    panel->containment = Containment::Uncontained;
    panel->setScrollDirection(QZScrollPanel::Direction::Vertical);
    panel->setUseMouseWheel(true);
    // Content that doesn't implement the interface gives null here and is taken as it is.
    if (auto* sized = dynamic_cast<IQZScrollContent*>(content.get()))
        sized->setAutoScrollSize(false);  // or what it leaves free at its end would be cut
    panel->setScrollContent(content);
    parent.addChild(panel);
    // Optional rather than 0 for none, because 0 is black and a valid ground. The colour is a
    // plain field, so it is set before the markers are switched on.
    if (markedOnGround) {
        panel->scrollMarkerMaskColor = *markedOnGround;
        panel->setScrollMarker(true);
    }
    return panel;
}

Filter parts::shadow()
{
    // An alpha of 178 out of 255 is about 70 % opaque.
    return softCopy(QColor(0, 0, 0, 178));
}

Filter parts::glow()
{
    return softCopy(QColor(255, 255, 255, 178));
}

}  // namespace aulivo
