/*
 * Fades a short notice in, holds it and fades it out again. show() starts both the tween and the
 * timer, whose completion leads to fadeOut(); the box takes its size from the label in layout().
 */
#include "components/player/OndemandResumeNotify.h"

#include "app/parts.h"
#include "runtime/tween/Tween.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

using QZMobileUtil::optimizeSize;

void OndemandResumeNotify::initialize()
{
    QZContainer::initialize();
    containment = Containment::Uncontained;
    setBackground(0x000000, 0.8);
    setBackgroundBorder(1, 0xFFFFFF, 0.7);
    setBackgroundCornerRadius(6);
    setVisible(false);
    setAlpha(0);
    _label = parts::addLabel(*this, QZMobileUtil::boldText(18, 0xFFFFFF, TextFormat::Align::Center),
                             "NOTICE_USE_RESUME_PLAY"_text);
    _delayedHideTimer->addEventListener(Timer::timerComplete, {this, &OndemandResumeNotify::fadeOut});
}

void OndemandResumeNotify::destroy()
{
    _delayedHideTimer->stop();
    // Neither the timer nor a running tween may reach the notice once its children are gone.
    Tween::stop(this);
    removeAllChildren();
    QZContainer::destroy();
}

void OndemandResumeNotify::show()
{
    // A second call while the notice stands neither restarts the fade nor prolongs it.
    if (_delayedHideTimer->isRunning())
        return;
    setVisible(true);
    setAlpha(0);
    Tween{.alpha = 1, .seconds = 0.5, .easing = easing::easeInOutCubic}.run(share(this));
    // The timer's 3500 ms include the fade-in of 500; the fade-out adds 500 more.
    _delayedHideTimer->restart();
}

void OndemandResumeNotify::fadeOut()
{
    Tween{.alpha = 0,
          .seconds = 0.5,
          .easing = easing::easeInOutCubic,
          .onComplete = {this, [this] { setVisible(false); }}}
        .run(share(this));
}

void OndemandResumeNotify::layout()
{
    QZContainer::layout();
    if (!_label)
        return;
    const double margin = optimizeSize(10);
    _label->setPosition(margin, margin);
    const QSizeF size(_label->width() + 2 * margin, _label->height() + 2 * margin);
    // Sizing only on a difference lets a layout that setSize() may set off come to rest.
    if (width() != size.width() || height() != size.height())
        setSize(size.width(), size.height());
}

}  // namespace aulivo
