/*
 * Moves content that is larger than the panel, by dragging or by the wheel, and shows bars and
 * optional edge markers for it. The content lies in _holder, inside the clipping _window;
 * scrolling on moves _holder to negative x or y, and each axis keeps the distance as its position.
 * The position setters only store a value, which the next draw applies. A drag runs from press
 * through follow to release and drives one scroller per axis, whose steps come back through
 * report; the wheel and scrollBy move _holder without them.
 */
#include "ui/QZScrollPanel.h"

#include <cmath>

#include "runtime/tween/Tween.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {
namespace {

using QZMobileUtil::optimizeSize;

const QString contentMark = QStringLiteral("content_update");

constexpr double wheelStep = 10;

constexpr QRgb barColor = 0x888899;
constexpr double barThickness = 6;
constexpr double barCorner = 8;
constexpr double barInset = 2;
constexpr double markerHeight = 30;
constexpr QRgb chevronColor = 0xAAAAAA;

/// The room that a bar leaves for the one across.
double crossMargin()
{
    // With a factor of 1 this is 8 + 2 * 2 = 12.
    return optimizeSize(barCorner) + 2 * optimizeSize(barInset);
}

void drawMarker(Graphics& graphics, double width, const Gradient& shade, const std::array<QPointF, 3>& chevron)
{
    graphics.clear();
    graphics.noLine();
    graphics.beginFill(shade);
    graphics.drawRect(0, 0, width, shade.box.height());
    graphics.endFill();
    graphics.lineStyle(optimizeSize(2), chevronColor);
    graphics.moveTo(chevron[0].x(), chevron[0].y());
    graphics.lineTo(chevron[1].x(), chevron[1].y());
    graphics.lineTo(chevron[2].x(), chevron[2].y());
}

}  // namespace

void QZScrollPanel::initialize()
{
    Component::initialize();
    addChild(_window);
    _window->addChild(_holder);
    // Bars and markers lie above the content and would otherwise catch presses meant for it.
    for (const auto& above : {_topMarker.node, _bottomMarker.node, _vertical.bar, _horizontal.bar})
        above->setPointerEnabled(false);
    for (const auto& bar : {_vertical.bar, _horizontal.bar}) {
        bar->setAlpha(0);
        addChild(bar);
    }
    addEventListener(PointerEvent::press, {this, &QZScrollPanel::press});
    addEventListener(PointerEvent::wheel, {this, &QZScrollPanel::turnWheel});
    _wheelHideTimer->addEventListener(Timer::timerComplete, {this, [this] { fadeBars(0); }});
}

void QZScrollPanel::destroy()
{
    // Ended while the scrollers are still there, since the drag's handlers pass its movement to
    // them.
    if (_drag)
        _drag->end();
    dispose(_vertical);
    dispose(_horizontal);
    _wheelHideTimer->stop();
    Component::destroy();
}

// Content and settings

std::shared_ptr<Node> QZScrollPanel::setScrollContent(const std::shared_ptr<Node>& content)
{
    if (_content)
        _holder->removeChild(_content.get());
    // The stored positions stay as they are; removeScrollContent is what sets them back to 0.
    _content = content;
    _holder->addChild(content);
    invalidate();
    return content;
}

std::shared_ptr<Node> QZScrollPanel::removeScrollContent()
{
    for (Axis* axis : {&_vertical, &_horizontal}) {
        dispose(*axis);
        axis->position = 0;
        // A step that only one axis has reported must not count towards the next content's first
        // event.
        axis->reported.clear();
    }
    if (_content)
        _holder->removeChild(_content.get());
    invalidate();
    return std::exchange(_content, nullptr);
}

void QZScrollPanel::update()
{
    // Fits bars, markers and scrollers to the content's new size at the next draw, without moving
    // the content or drawing the ground again.
    invalidate(contentMark);
}

void QZScrollPanel::setScrollDirection(Direction direction)
{
    _direction = direction;
    invalidate(Mark::position);
}

void QZScrollPanel::setScrollX(int x)
{
    // Nothing moves before the next draw. Until then readPosition leaves the stored value alone,
    // so a running scroller can't overwrite it.
    _horizontal.position = x;
    invalidate(Mark::position);
}

void QZScrollPanel::setScrollY(int y)
{
    _vertical.position = y;
    invalidate(Mark::position);
}

void QZScrollPanel::setScrollMarker(bool on)
{
    for (const auto& marker : {_topMarker.node, _bottomMarker.node}) {
        // Right above the window, so that the markers cover the content but stay below the bars.
        if (on)
            addChildAt(marker, childIndex(_window.get()) + 1);
        else
            removeChild(marker.get());
    }
}

void QZScrollPanel::setBorderColor(QRgb colour)
{
    _borderColor = colour;
    drawGround();
}

void QZScrollPanel::setEnabled(bool enabled)
{
    if (!enabled && _drag)
        _drag->end();
    Component::setEnabled(enabled);
}

// Measures

bool QZScrollPanel::includes(const Axis& axis) const
{
    // An axis is told by its address, here and in the methods below, so they must be given
    // _vertical or _horizontal itself and not a copy.
    return _direction == Direction::Both ||
           _direction == (&axis == &_vertical ? Direction::Vertical : Direction::Horizontal);
}

double QZScrollPanel::length(const Axis& axis) const
{
    return &axis == &_vertical ? height() : width();
}

double QZScrollPanel::extent(const Axis& axis) const
{
    const auto* content = dynamic_cast<const IQZScrollContent*>(_content.get());
    // Content may state its own size by turning autoScrollSize off; otherwise, and without
    // content, the bounds of the holder count.
    if (content && !content->autoScrollSize())
        return &axis == &_vertical ? _content->height() : _content->width();
    return &axis == &_vertical ? _holder->bounds().bottom() : _holder->bounds().right();
}

double QZScrollPanel::offset(const Axis& axis) const
{
    return &axis == &_vertical ? _holder->y() : _holder->x();
}

/// How far the content is pulled off its first edge, or off its last one.
double QZScrollPanel::overPull(const Axis& axis) const
{
    // With a length of 300 and an extent of 500, lowest is -200: an offset of 20 gives 20, -230
    // gives 30, and -50 gives 0. For content shorter than the panel the result isn't 0 even at
    // rest, so the callers ask canScroll first.
    const double lowest = length(axis) - extent(axis);
    return std::max({0.0, offset(axis), lowest - offset(axis)});
}

void QZScrollPanel::setOffset(const Axis& axis, double offset)
{
    if (&axis == &_vertical)
        _holder->setY(offset);
    else
        _holder->setX(offset);
}

void QZScrollPanel::readPosition(Axis& axis)
{
    if (isInvalid(Mark::position))
        return;  // the content is about to go elsewhere
    axis.position = static_cast<int>(std::abs(offset(axis)));
}

// Drawing

void QZScrollPanel::draw()
{
    if (isInvalid(Mark::size))
        fitPanel();
    // A new size and new content both change what can scroll, so bars and scrollers are fitted
    // again. The position comes after this, because placeContent stops the scrollers and sets the
    // bars by the final offset.
    if (isInvalid(Mark::size) || isInvalid(contentMark)) {
        showMarkers(false);
        drawBar(_vertical);
        drawBar(_horizontal);
        if (!isPressed())
            fadeBars(0);
        fitScroller(_vertical);
        fitScroller(_horizontal);
    }
    if (isInvalid(Mark::position))
        placeContent();
}

void QZScrollPanel::fitPanel()
{
    drawGround();
    drawMarkers();
    _window->setClipRect(QRectF(0, 0, width(), height()));
    _vertical.bar->setX(width() - crossMargin());
    _horizontal.bar->setY(height() - crossMargin());
    // The panel has grown until all of the content fits: at a position of 100, content of 400 in a
    // panel that is now 500 high goes back to the top.
    if (_vertical.position > 0 && extent(_vertical) <= height()) {
        _vertical.position = 0;
        setOffset(_vertical, 0);
        adjustBars();
    }
}

void QZScrollPanel::drawGround()
{
    graphics().clear();
    graphics().beginFill(0, 0);  // so that gaps in the content can be dragged too
    graphics().drawRect(0, 0, width(), height());
    graphics().endFill();
    // 0 stands for no border, so a black one can't be chosen.
    if (_borderColor == 0)
        return;
    graphics().lineStyle(1, _borderColor, 1, true);
    graphics().drawRect(0, 0, width(), height());
    graphics().noLine();
}

void QZScrollPanel::placeContent()
{
    for (const Axis* axis : {&_vertical, &_horizontal}) {
        if (!includes(*axis))
            continue;
        // A scroller that is still moving would carry the holder away from the place set here.
        if (axis->scroller)
            axis->scroller->stop();
        setOffset(*axis, -std::clamp<double>(axis->position, 0, extent(*axis)));
    }
    adjustBars();
}

// Movement

void QZScrollPanel::scrollBy(double way)
{
    // Never below 0, so that the limits of the clamp stay in order for short content. In a panel
    // of 300 with content of 500, the end is 200: from y = -150, a way of 80 asks for 230 and gets
    // 200. Takes effect at once, not at the next draw.
    const double end = std::max(0.0, extent(_vertical) - height());
    _vertical.position = static_cast<int>(std::clamp(way - _holder->y(), 0.0, end));
    placeContent();
}

void QZScrollPanel::fitScroller(Axis& axis)
{
    // An axis has a scroller only while it can scroll. One that exists is resized rather than
    // replaced, so its listener and a drag in progress stay with it.
    if (!canScroll(axis)) {
        dispose(axis);
        return;
    }
    if (axis.scroller) {
        axis.scroller->resize(extent(_horizontal), extent(_vertical), width(), height());
        return;
    }
    axis.scroller =
        make<TouchScroller>(_holder, extent(_horizontal), extent(_vertical), width(), height(), axis.direction);
    axis.scroller->addEventListener({scrollBegin, scrollMove, scrollEnd},
                                    {this, [this, &axis](Event& event) { report(axis, event); }});
}

void QZScrollPanel::dispose(Axis& axis)
{
    // The field is emptied first, so whatever dispose sets off finds no scroller here, and a
    // second call does nothing.
    if (const auto scroller = std::exchange(axis.scroller, nullptr))
        scroller->dispose();
}

void QZScrollPanel::press()
{
    // The content may have changed since the last draw, so the scrollers are fitted before the
    // drag starts them.
    fitScroller(_vertical);
    fitScroller(_horizontal);
    _drag = make<PointerDrag>(share(this), PointerDrag::Handler(this, &QZScrollPanel::follow),
                              PointerDrag::Handler(this, &QZScrollPanel::release));
    if (_vertical.scroller)
        _vertical.scroller->scrollStart(pointerPosition().y());
    if (_horizontal.scroller)
        _horizontal.scroller->scrollStart(pointerPosition().x());
    fadeBars(1);
}

void QZScrollPanel::follow(QPointF pointer)
{
    // When nothing can scroll, the content keeps its pointer events and a press with some movement
    // can still end as a tap.
    if (!_vertical.scroller && !_horizontal.scroller)
        return;
    _holder->setPointerChildrenEnabled(false);  // a drag must not end as a tap on the content
    if (_vertical.scroller)
        _vertical.scroller->scrollMove(pointer.y());
    if (_horizontal.scroller)
        _horizontal.scroller->scrollMove(pointer.x());
}

void QZScrollPanel::release(QPointF pointer)
{
    const auto end = [this](const Axis& axis, double place) {
        // A drag that was taken away ends in takeBack, so its last place isn't handed to the
        // scroller as a normal end.
        if (axis.scroller && _drag->wasTaken())
            axis.scroller->takeBack();
        else if (axis.scroller)
            axis.scroller->scrollEnd(place);
    };
    end(_vertical, pointer.y());
    end(_horizontal, pointer.x());
    _holder->setPointerChildrenEnabled(true);
}

/// Passes a scroller's step on as the panel's own when all axes that can scroll have come to it.
void QZScrollPanel::report(Axis& axis, Event& event)
{
    const QString& step = event.type();
    if (step == scrollMove) {
        // The edges come first, so that the bars and the position read below follow the corrected
        // offset.
        holdEdges();
        adjustBars();
    }
    readPosition(axis);
    axis.reported = step;
    // When both axes can scroll, the first one to report a step waits here and the second sends
    // one event for both. With one axis that can scroll, each step goes out at once. The bars thus
    // fade only after the last axis has ended.
    if (canScroll(other(axis)) && other(axis).reported != step)
        return;
    _vertical.reported.clear();
    _horizontal.reported.clear();
    dispatchEvent(share(&event));
    if (step == scrollEnd)
        fadeBars(0);
}

void QZScrollPanel::holdEdges()
{
    // The limits hold only under a press; afterwards the scroller moves freely. With a width of
    // 300 and content of 500, x stays at or below 0 on the left and at or above -200 on the right.
    if (!isPressed())
        return;
    if (!enableOverLeft)
        _holder->setX(std::min(_holder->x(), 0.0));
    if (!enableOverRight)
        _holder->setX(std::max(_holder->x(), width() - extent(_horizontal)));
}

void QZScrollPanel::turnWheel(const PointerEvent& event)
{
    const double lowest = height() - extent(_vertical);
    // With lowest at 0 or more the content fits, and the clamp below would have its limits the
    // wrong way round.
    if (!_useMouseWheel || lowest >= 0)
        return;
    // Each turn starts the wait again, so the bars fade only when the wheel has rested for the
    // timer's whole delay.
    _wheelHideTimer->reset();
    fadeBars(1);
    setOffset(_vertical, std::clamp(_holder->y() + event.wheelSteps() * wheelStep, lowest, 0.0));
    readPosition(_vertical);
    adjustBars();
    _wheelHideTimer->start();
}

// Bars and markers

void QZScrollPanel::adjustBars()
{
    for (const Axis* axis : {&_vertical, &_horizontal}) {
        // Drawn before it is placed, because the place depends on the bar's present length.
        drawBar(*axis);
        if (!canScroll(*axis))
            continue;
        constexpr double roomAcross = 10;
        const double track = length(*axis) - (includes(other(*axis)) ? roomAcross : 0);
        const double beyondEnd = offset(*axis) > 0 ? 0 : overPull(*axis);
        // In a panel of 300 with content of 600 and one direction, an offset of -150 puts the bar
        // at 300 * 150 / 600 = 75. Pulled 30 past the end, the bar is 120 long and asks for 165 +
        // 30 = 195; the clamp holds it at 180, so it still ends at the edge.
        const double wanted = track * std::min(1.0, -offset(*axis) / extent(*axis)) + beyondEnd;
        const bool isVertical = axis == &_vertical;
        const double barLength = isVertical ? axis->bar->height() : axis->bar->width();
        const double place = std::clamp(wanted, 0.0, std::max(0.0, track - barLength));
        if (isVertical)
            axis->bar->setY(place);
        else
            axis->bar->setX(place);
    }
    showMarkers(true);
}

void QZScrollPanel::drawBar(const Axis& axis)
{
    Graphics& bar = axis.bar->graphics();
    bar.clear();
    if (!canScroll(axis))
        return;
    const double track = length(axis) - (includes(other(axis)) ? crossMargin() : 0);
    // The bar's share of the panel is the panel's share of the content: 300 of 600 gives 150.
    // Pulling the content 30 off an edge shortens it to 120, but never below its own thickness.
    const double nominal = length(axis) * std::max(0.0, track / extent(axis));
    const double thickness = optimizeSize(barThickness);
    const double drawn = std::max(thickness, nominal - overPull(axis));
    const double corner = optimizeSize(barCorner);
    const bool isVertical = &axis == &_vertical;
    bar.beginFill(barColor);
    bar.drawRoundRect(optimizeSize(barInset), 0, isVertical ? thickness : drawn, isVertical ? drawn : thickness, corner,
                      corner);
    bar.endFill();
}

void QZScrollPanel::fadeBars(double alpha)
{
    for (const Axis* axis : {&_vertical, &_horizontal}) {
        // A fade that still runs the other way would work against the new one.
        Tween::stop(axis->bar.get());
        if (includes(*axis))
            Tween{.alpha = alpha, .seconds = 0.5, .easing = easing::easeOutSine}.run(axis->bar);
    }
}

void QZScrollPanel::drawMarkers()
{
    const double bottom = optimizeSize(markerHeight);
    const double middle = width() / 2;
    const double s4 = optimizeSize(4);
    const double s5 = optimizeSize(5);
    // Each shade covers fully at the panel's edge and clears towards the middle, so the content
    // seems to run out beneath it. The top chevron points up and the bottom one down.
    Gradient shade{.colours = {scrollMarkerMaskColor, scrollMarkerMaskColor},
                   .alphas = {1, 0},
                   .ratios = {64, 255},
                   .box = {0, 0, width(), bottom},
                   .angleDegrees = 90};
    drawMarker(_topMarker.node->graphics(), width(), shade,
               {QPointF(middle - s5, 2 * s4), QPointF(middle, s4), QPointF(middle + s5, 2 * s4)});
    shade.alphas = {0, 1};
    shade.ratios = {0, 192};
    drawMarker(
        _bottomMarker.node->graphics(), width(), shade,
        {QPointF(middle - s4, bottom - 2 * s4), QPointF(middle, bottom - s4), QPointF(middle + s4, bottom - 2 * s4)});
    _bottomMarker.node->setY(height() - bottom);
}

void QZScrollPanel::showMarkers(bool fade)
{
    const bool scrolls = canScroll(_vertical);
    // With a height of 300 and content of 500, the top marker shows as soon as y is below 0, and
    // the bottom one until y reaches -200.
    _topMarker.show(scrolls && _holder->y() < 0, fade);
    _bottomMarker.show(scrolls && _holder->y() > height() - extent(_vertical), fade);
}

void QZScrollPanel::Marker::show(bool show, bool fade)
{
    // Scrolling calls this at every step, and a fade under way must not start over. Without a fade
    // the state is set in any case, which also ends a running one.
    if (fade && show == isShown)
        return;
    isShown = show;
    Tween::stop(node.get());
    if (!fade) {
        node->setVisible(show);
        node->setAlpha(1);
        return;
    }
    // Only a hidden marker starts from 0; one that is still fading out turns back from the alpha
    // it has reached.
    if (show && !node->isVisible()) {
        node->setVisible(true);
        node->setAlpha(0);
    }
    // Hidden only after fading out, which is how the next call knows that it must start from 0.
    // The callback holds the node itself and doesn't depend on the Marker.
    Tween{.alpha = show ? 1 : 0,
          .seconds = show ? 1 : 0.2,
          .onComplete = [marker = node, show] { marker->setVisible(show); }}
        .run(node);
}

}  // namespace aulivo
