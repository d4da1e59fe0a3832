/*
 * Adds to the slider a hidden square that takes the touches for the thumb. It is created with the
 * children, sized together with the thumb when the height changes, and moved after the thumb
 * whenever the fill is drawn.
 */
#include "ui/Seekbar.h"

#include "runtime/value/Numbers.h"

namespace aulivo {

Seekbar::Seekbar(double barHeightRatio, double hitAreaRatio)
    : _barHeightRatio(barHeightRatio), _hitAreaRatio(hitAreaRatio)
{
}

void Seekbar::drawChildren()
{
    _thumbHitArea = make<QZContainer>();
    _thumbHitArea->containment = Containment::Uncontained;
    _thumbHitArea->setBackgroundVisible(true);
    _thumbHitArea->setVisible(false);
    // Added before the base class adds its own children, so it lies beneath them.
    addChild(_thumbHitArea);
    QZSlider::drawChildren();
    thumb()->setHitArea(_thumbHitArea);
}

void Seekbar::setSize(double width, double height)
{
    if (height != this->height()) {
        thumb()->setSize(height, height);
        _thumbHitArea->setSize(height * _hitAreaRatio, height * _hitAreaRatio);
    }
    QZSlider::setSize(width, height);
}

void Seekbar::drawFill()
{
    QZSlider::drawFill();
    if (!thumb())
        return;
    const double barHeight = height() * _barHeightRatio;
    const double barY = numbers::round(height() * _barHeightRatio / 2);
    for (const auto& bar : {track(), fill()}) {
        bar->setHeight(barHeight);
        bar->setY(barY);
    }
    if (const auto& skin = thumb()->skin())
        thumb()->setY(skin->layoutRect().y());
    // Centres the area on the thumb: with a thumb of 20 and a ratio of 2 it is 40 wide and begins
    // 10 to the left of it.
    _thumbHitArea->setPosition(thumb()->x() - (_thumbHitArea->width() - thumb()->width()) / 2,
                               thumb()->y() - (_thumbHitArea->height() - thumb()->height()) / 2);
}

}  // namespace aulivo
