/*
 * Provides the frame of a player's control bar: a background with an edge, a scrolling title and
 * an end button, and the sliding in and out at the bottom of the room. placeAtBottom() sets the
 * size and both tween targets, which show() and the hiding then use. The title scrolls while the
 * bar can be seen and rests once the hide tween is complete.
 */
#include "components/player/PlayerBar.h"

#include "app/OndemandSizeUtil.h"
#include "app/parts.h"
#include "components/player/ControlPanelEvent.h"
#include "ui/ScrollLabel.h"
#include "ui/parts.h"

namespace aulivo {

using OndemandSizeUtil::optimizeSize;

double PlayerBar::gap()
{
    return optimizeSize(14);
}

double PlayerBar::barHeight() const
{
    return OndemandSizeUtil::controllerHeight();
}

void PlayerBar::initialize()
{
    HidableContainer::initialize();
    containment = Containment::Uncontained;
    setBackgroundColors({0x4A4A4A, 0x000000});
    setBackgroundAlphas({0.75, 0.75});
    setBackgroundVisible(true);
    _edge = make<Component>();
    _edge->containment = Containment::Uncontained;
    addChild(_edge);

    const auto label = make<QZLabel>();
    label->setFormat(OndemandSizeUtil::plainText(20, 0xFFFFFF));
    label->setFilters({parts::shadow()});
    const auto window = make<QZContainer>();
    window->setBackgroundVisible(true);
    window->setSize(0, optimizeSize(42));
    _title = make<ScrollLabel>(label, window);
    _title->containment = Containment::Uncontained;
    addChild(_title);

    const auto end = [this](Event& event) {
        event.stopPropagation();
        dispatchEvent(make<ControlPanelEvent>(ControlPanelEvent::DID_CLICK_END_BUTTON));
    };
    endButton = parts::addButton(*this, SkinConst::CompleteButtonSkin(), {this, end});
    endButton->setSize(optimizeSize(68), optimizeSize(45));
    _title->setIsScrollMode(true);
    // The bar starts in sight and goes by itself.
    delayedHide();
}

void PlayerBar::destroy()
{
    _title->destroy();
    HidableContainer::destroy();
}

void PlayerBar::setTitle(const QString& title)
{
    _title->setText(title);
    // A title set while the bar is hidden does not start scrolling; show() sees to that later.
    _title->setIsScrollMode(isVisible());
}

void PlayerBar::placeTitle(double x, double y, double width)
{
    _title->setPosition(x, y);
    _title->setShowAreaWidth(std::max(0.0, width));
}

// Coming and going

void PlayerBar::placeAtBottom(double roomWidth, double roomHeight)
{
    // The width comes first, because an overriding barHeight() may depend on it.
    setWidth(roomWidth);
    setHeight(barHeight());
    // In a room 600 high, a bar of 80 stands at 520 when shown and at 600, just below the edge,
    // when hidden.
    const double place = roomHeight - barHeight();
    showTweenOption = Tween{.y = place, .seconds = 0.5, .easing = easing::easeInOutCubic};
    hideTweenOption = Tween{.y = roomHeight, .seconds = 0.5, .easing = easing::easeInOutCubic};
    // A running tween still heads for the old target, so the bar is sent to the new one, even if
    // it was on its way out.
    if (Tween::isRunning(this))
        show();  // where it was going is no longer the right place
    else
        setPosition(0, isVisible() ? place : roomHeight);
}

void PlayerBar::show()
{
    HidableContainer::show();
    // The base class may show the bar before initialize() has made the title.
    if (_title)
        _title->setIsScrollMode(true);
}

void PlayerBar::didCompleteContentHideTweenHandler()
{
    HidableContainer::didCompleteContentHideTweenHandler();
    _title->setIsScrollMode(false);
}

void PlayerBar::layout()
{
    HidableContainer::layout();
    if (!_edge)
        return;
    const double line = optimizeSize(2);
    Graphics& lines = _edge->graphics();
    // The edge is drawn anew for each width, and without clearing the old lines would stay
    // beneath.
    lines.clear();
    lines.beginFill(0x222222, 0.75);
    lines.drawRect(0, 0, width(), line);
    lines.beginFill(0xAAAAAA, 0.75);
    lines.drawRect(0, line, width(), line);
    lines.endFill();
}

}  // namespace aulivo
