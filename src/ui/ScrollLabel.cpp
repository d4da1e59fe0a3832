/*
 * Moves a label behind its mask in rounds of a rest and a run. prepareScroll starts the rest,
 * startScroll the tween, and finishScroll puts the label back and, in scroll mode, prepares the
 * next round. _scrollIsUnderWay stays set through rest and run, so that a second round can't start
 * on top of the first.
 */
#include "ui/ScrollLabel.h"

#include "core/SeminarCoreUtils.h"
#include "runtime/tween/Tween.h"

namespace aulivo {

ScrollLabel::ScrollLabel(std::shared_ptr<QZLabel> labelObj, std::shared_ptr<QZContainer> maskObj)
    : _labelBase(std::move(labelObj)), _maskObject(std::move(maskObj))
{
}

void ScrollLabel::initialize()
{
    QZContainer::initialize();
    _labelBase->containment = _maskObject->containment = Containment::Uncontained;
    _labelBase->setAutoSize(TextField::AutoSize::Left);
    addChild(_labelBase);
    addChild(_maskObject);
    _labelBase->setMask(_maskObject);
    renewScroll();
    _pauseTimer->addEventListener(Timer::timer, {this, &ScrollLabel::startScroll});
    // A text that is too long runs once even with scroll mode off; the mode decides whether
    // finishScroll starts another round.
    prepareScroll();
}

void ScrollLabel::setIsScrollMode(bool on)
{
    _isScrollMode = on;
    if (on)
        prepareScroll();
}

/// A run that is under way was the old text's.
void ScrollLabel::setText(const QString& text)
{
    if (_labelBase->text() == text)
        return;
    _labelBase->setText(text);
    _pauseTimer->stop();
    _scrollIsUnderWay = false;
    renewScroll();
}

void ScrollLabel::setShowAreaSize(double width, double height)
{
    _maskObject->setSize(width, height);
}

void ScrollLabel::setShowAreaWidth(double width)
{
    _maskObject->setWidth(width);
}

void ScrollLabel::renewScroll()
{
    // Stopped before x is reset, or the tween's next step would move the label away again.
    Tween::stop(_labelBase.get());
    _labelBase->setX(0);
    _labelBase->updateSize();
}

void ScrollLabel::prepareScroll()
{
    if (_scrollIsUnderWay || _pauseTimer->isRunning() || fits())
        return;
    _scrollIsUnderWay = true;
    renewScroll();
    _pauseTimer->start();
}

void ScrollLabel::startScroll()
{
    _pauseTimer->stop();
    // Asked again, as the window may have been widened during the rest.
    if (fits()) {
        _scrollIsUnderWay = false;
        return;
    }
    // A text 200 wide runs for 4 s at 50 units a second, until its right end reaches the window's
    // left edge.
    const double length = _labelBase->textWidth();
    Tween{.x = -length,
          .seconds = length / unitsPerSecond,
          .easing = easing::easeNone,
          .onComplete = {this, &ScrollLabel::finishScroll}}
        .run(_labelBase);
}

void ScrollLabel::finishScroll()
{
    _scrollIsUnderWay = false;
    renewScroll();
    if (_isScrollMode)
        prepareScroll();
}

void ScrollLabel::destroy()
{
    _pauseTimer->stop();
    Tween::stop(_labelBase.get());
    SeminarCoreUtils::removeAllChildren(*this);
    QZContainer::destroy();
}

}  // namespace aulivo
