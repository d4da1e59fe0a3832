/*
 * Gives a container its drawn background, its clipping and its tie to the stage's size. The
 * background is a child of its own, kept out of the flow. Its setters only store values and mark
 * the inside as changed; drawBackground turns them into graphics at the end of the next layout. A
 * stage resize arrives through followStage and ends in layoutIfChanged, which compares the present
 * surroundings with those of the last layout.
 */
#include "ui/QZContainer.h"

#include <cmath>

#include "runtime/display/Stage.h"
#include "ui/QZApplicationEvent.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

// Read once per container, in initialize. A later change does not move containers that already
// follow an application object.
bool QZContainer::isMobile = false;

void QZContainer::initialize()
{
    QZContainerBase::initialize();
    const auto host = QZContainerHost::get(isMobile);
    _app = host;
    host->addEventListener(QZApplicationEvent::STAGE_RESIZE, {this, &QZContainer::followStage});
    // Background containment makes the base layout stretch this child over the whole container
    // instead of giving it a place in the flow.
    _backgroundView->containment = Containment::Background;
    _backgroundView->setVisible(false);
    // Has to come before any other child is added: removeAllChildren spares whatever lies at index
    // 0.
    addChild(_backgroundView);
}

void QZContainer::setBackground(QRgb colour, double opacity)
{
    setBackgroundColors({colour});
    setBackgroundAlphas({opacity});
    // Comes last, so that a layout started by it already draws the new colour and opacity.
    setBackgroundVisible(true);
}

void QZContainer::setBackgroundVisible(bool visible)
{
    // A hidden background is neither stretched nor drawn by a layout, so showing it has to ask for
    // one.
    _backgroundView->setVisible(visible);
    if (visible)
        layoutIfChanged();
}

void QZContainer::setBackgroundColors(const std::vector<QRgb>& colours)
{
    _backgroundColors = colours.empty() ? std::vector<QRgb>{0xFFFFFF} : colours;
    insideChanged();
}

void QZContainer::setBackgroundAlphas(const std::vector<double>& alphas)
{
    _backgroundAlphas = alphas.empty() ? std::vector<double>{1} : alphas;
    insideChanged();
}

void QZContainer::setBackgroundRatios(const std::vector<double>& ratios)
{
    _backgroundRatios = ratios;
    // For example, 300 becomes 255 and -5 becomes 0.
    for (double& ratio : _backgroundRatios)
        ratio = std::clamp(ratio, 0.0, 255.0);
    insideChanged();
}

void QZContainer::setBackgroundDegree(double degree)
{
    _backgroundDegree = std::isnan(degree) ? 0 : degree;
    insideChanged();
}

void QZContainer::setBackgroundGradientType(Gradient::Type type)
{
    _gradientType = type;
    insideChanged();
}

void QZContainer::setBackgroundBorder(double weight, QRgb colour, double alpha)
{
    // A negative or NaN weight fails the comparison and becomes 0, for which drawBackground sets
    // no line style.
    _borderWeight = weight > 0 ? weight : 0;
    _borderColor = colour;
    _borderAlpha = alpha;
    insideChanged();
}

void QZContainer::setBackgroundCornerRadius(double radius)
{
    _cornerRadius = radius > 0 ? radius : 0;
    insideChanged();
}

void QZContainer::setUseClippping(bool use)
{
    if (_useClippping == use)
        return;
    _useClippping = use;
    // The clip rectangle is set in layout alone, so the change needs a new one to take effect.
    insideChanged();
    invalidate();
}

void QZContainer::setVisible(bool visible)
{
    QZContainerBase::setVisible(visible);
    layoutIfChanged();
}

void QZContainer::layout()
{
    // The base goes first because it may change the container's size, on which both the drawing
    // and the clip rectangle depend.
    QZContainerBase::layout();
    drawBackground();
    setClipRect(_useClippping ? std::optional(QRectF(0, 0, width(), height())) : std::nullopt);
    // From here on isStageNew is false, until the container gets to another stage or the stage's
    // size changes.
    _laidOutFor = surroundings();
}

void QZContainer::drawBackground()
{
    if (!_backgroundView->isVisible())
        return;
    Graphics& graphics = _backgroundView->graphics();
    graphics.clear();
    if (_borderWeight > 0)
        graphics.lineStyle(QZMobileUtil::optimizeSize(_borderWeight), _borderColor, _borderAlpha, _cornerRadius > 0);
    // One colour makes an even fill. Its opacity counts only if there is exactly one: with two
    // alphas it is drawn at 1.
    if (_backgroundColors.size() == 1)
        graphics.beginFill(_backgroundColors[0], _backgroundAlphas.size() == 1 ? _backgroundAlphas[0] : 1);
    else
        graphics.beginFill(Gradient{.type = _gradientType,
                                    .colours = _backgroundColors,
                                    .alphas = _backgroundAlphas,
                                    .ratios = _backgroundRatios,
                                    .box = {0, 0, width(), height()},
                                    .angleDegrees = _backgroundDegree});
    const double corner = QZMobileUtil::optimizeSize(_cornerRadius);
    if (_cornerRadius > 0)
        graphics.drawRoundRect(0, 0, width(), height(), corner, corner);
    else
        graphics.drawRect(0, 0, width(), height());
    graphics.endFill();
}

void QZContainer::destroy()
{
    const auto self = share(this);  // the application object may hold it last
    stopListening();
    if (const auto host = app())
        host->forgetView(this);
    _backgroundView->destroy();
    removeChild(_backgroundView.get());
    QZContainerBase::destroy();
}

void QZContainer::removeAllChildren()
{
    // Goes from the back, so the remaining indices stay valid: of four children it removes 3, 2
    // and 1.
    while (childCount() > 1)
        removeChildAt(childCount() - 1);
}

void QZContainer::onAdded()
{
    QZContainerBase::onAdded();
    // The stage may have changed while the container was not on it and missed nothing but the
    // resize itself.
    if (app())
        onStageResize(stage()->width(), stage()->height());
}

void QZContainer::followStage()
{
    const auto host = app();
    if (!host)
        return;
    const QSizeF stage = host->stageSize();
    onStageResize(stage.width(), stage.height());
}

QZContainer::Surroundings QZContainer::surroundings() const
{
    // Without an application object the size is the invalid default of QSizeF, which still
    // compares equal to itself.
    const auto host = app();
    return {stage(), host ? host->stageSize() : QSizeF()};
}

/// Those further up hear of it first, and have mostly laid this container out by now.
void QZContainer::onStageResize(double /*stageWidth*/, double /*stageHeight*/)
{
    layoutIfChanged();
}

}  // namespace aulivo
