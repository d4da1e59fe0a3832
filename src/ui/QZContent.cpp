/*
 * Builds a dimmed screen with a body panel, a title bar over it, a title and two buttons, and
 * keeps them placed. The parts are made in initialize(); after that a new title, a layout or a
 * draw runs placeBody(). That sizes the body, sets the bar on its top edge, hangs the buttons into
 * the bar and ends with the title, which has to fit between them. The bar's height is taken as
 * found, so it must be set beforehand.
 */
#include "ui/QZContent.h"

#include "runtime/input/PointerEvent.h"
#include "ui/QZMobileUtil.h"
#include "ui/fitTitle.h"

namespace aulivo {

QZContent::QZContent(const Options& options)
    : viewScale(options.size), contentWidth(options.fixedWidth), contentHeight(options.fixedHeight), _options(options)
{
}

void QZContent::initialize()
{
    QZScreen::initialize();
    // Background parts go in before the title and buttons, which therefore lie above them. Both
    // buttons must exist before their visibility is set below.
    createBackgroundChirdrens();
    createChildrens();
    rightButton->setVisible(_options.rightButtonVisible);
    leftButton->setVisible(_options.leftButtonVisible);
}

void QZContent::createBackgroundChirdrens()
{
    containment = Containment::Uncontained;
    setBackground(0x000000, 0.7);

    bodyBackground = make<QZContainer>();
    bodyBackground->containment = Containment::Background;
    addChild(bodyBackground);
    titleBarContent = make<QZContainer>();
    titleBarContent->containment = Containment::Uncontained;
    addChild(titleBarContent);
}

void QZContent::createChildrens()
{
    titleLabel = make<QZLabel>();
    rightButton = make<PushButton>();
    leftButton = make<PushButton>();
    for (const std::shared_ptr<Component>& child :
         std::initializer_list<std::shared_ptr<Component>>{titleLabel, rightButton, leftButton}) {
        child->containment = Containment::Uncontained;
        addChild(child);
    }
    rightButton->addEventListener(PointerEvent::click, {this, &QZContent::onClickRightButton});
    leftButton->addEventListener(PointerEvent::click, {this, &QZContent::onClickLeftButton});
}

void QZContent::setTitle(const QString& title)
{
    titleLabel->setText(title);
    placeBody();
}

QPointF QZContent::contentOriginalPosition() const
{
    return {bodyBackground->x(), bodyBackground->y() + titleBarContent->height()};
}

void QZContent::layout()
{
    QZScreen::layout();
    // The left button is the last part created, so once it is set the others are too. A layout
    // that comes earlier, or after destroy(), skips the placing.
    if (leftButton)
        placeBody();  // the layout has spread the body over the whole screen
}

void QZContent::draw()
{
    QZScreen::draw();
    placeBody();
}

void QZContent::placeBody()
{
    const bool isFixed = contentWidth > 0 && contentHeight > 0;
    const double strip = app() ? app()->freeStrip() : 0;
    // With a scale of 0.8 on a 1000 by 600 screen the body is 800 by 480, at y 60. With a scale of
    // 1 and a strip of 50 its height is cut to 550 and its top moves from 25 to 50, so it ends at
    // the screen's edge.
    bodyBackground->setSize(isFixed ? contentWidth : width() * viewScale,
                            std::min(isFixed ? contentHeight : height() * viewScale, height() - strip));
    const double left = (width() - bodyBackground->width()) / 2;
    const double top = std::max((height() - bodyBackground->height()) / 2, strip);
    bodyBackground->setPosition(left, top);

    const double barWidth = bodyBackground->width();
    const double barHeight = titleBarContent->height();
    titleBarContent->setSize(barWidth, barHeight);
    titleBarContent->setPosition(left, top);
    if (rightButton) {
        const double inset = (barHeight - rightButton->height()) / 2;
        rightButton->setPosition(left + barWidth - rightButton->width() - inset, top + inset);
    }
    if (leftButton) {
        const double inset = (barHeight - leftButton->height()) / 2;
        leftButton->setPosition(left + inset, top + inset);
    }
    placeTitle();
}

void QZContent::placeTitle()
{
    const QRectF bar(titleBarContent->x(), titleBarContent->y(), titleBarContent->width(), titleBarContent->height());
    const double gap = QZMobileUtil::optimizeSize(8);
    const bool hasLeft = leftButton && leftButton->isVisible();
    const bool hasRight = rightButton && rightButton->isVisible();
    const double from = hasLeft ? leftButton->x() + leftButton->width() : bar.left();
    const double to = hasRight ? rightButton->x() : bar.right();
    fitTitle(*titleLabel, bar, from + gap, to - gap);
}

void QZContent::destroy()
{
    // Each member is emptied before its button is destroyed, so a placing that runs meanwhile
    // finds null and passes it over.
    for (auto* button : {&rightButton, &leftButton}) {
        if (const auto gone = std::exchange(*button, nullptr))
            gone->destroy();
    }
    QZScreen::destroy();
}

}  // namespace aulivo
