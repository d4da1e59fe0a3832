/*
 * Lets a page follow a sideways finger and decides, when the finger lifts, whether the page goes
 * back or out. press notes where and when the touch began and starts a PointerDrag, whose handlers
 * run follow and release. slideTo finishes the movement and, for a page thrown out, sends the
 * event that asks for a neighbour. A press alone moves nothing.
 */
#include "components/pages/ModeChangeableBaseMode.h"

#include "components/pages/ModeChangeableModeEvent.h"
#include "runtime/display/Stage.h"
#include "runtime/kit/PointerDrag.h"
#include "runtime/time/Clock.h"
#include "runtime/tween/Tween.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

using QZMobileUtil::optimizeSize;

void ModeChangeableBaseMode::initialize()
{
    QZContainer::initialize();
    containment = Containment::Uncontained;
    setBackground(0x000000, 0);  // unseen, but it can be touched everywhere
    setUseClippping(true);
    addEventListener(PointerEvent::press, {this, &ModeChangeableBaseMode::press});
    addEventListener(PointerEvent::click,
                     {this,
                      [this](Event& event) {
                          // A drag that ends on something clickable would otherwise set it off as
                          // well.
                          if (_wasDragged)
                              event.stopImmediatePropagation();
                      }},
                     true);
}

void ModeChangeableBaseMode::destroy()
{
    letGo();
    removeAllChildren();
    QZContainer::destroy();
}

void ModeChangeableBaseMode::setEnableSwipe(bool enable)
{
    _enableSwipe = enable;
    if (enable || !_isDragged)
        return;
    // letGo has to come first: it stops the page's tweens, and would stop the slide back too.
    letGo();
    slideTo(0);
}

void ModeChangeableBaseMode::letGo()
{
    _isDragged = false;
    _drag.reset();
    Tween::stop(this);
}

void ModeChangeableBaseMode::press()
{
    _wasDragged = false;
    if (!stage())
        return;
    _pressedAt = stage()->pointer().x();
    _pressTime = clock::uptimeMs();
    _drag = make<PointerDrag>(share(this), PointerDrag::Handler(this, [this](QPointF) { follow(); }),
                              PointerDrag::Handler(this, [this](QPointF) { release(); }));
}

void ModeChangeableBaseMode::follow()
{
    if (!_enableSwipe || !stage())
        return;
    if (!_isDragged && Tween::isRunning(this)) {  // it is still arriving
        // The start moves along with the finger until the page has arrived; otherwise the page
        // would jump by the way covered meanwhile.
        _pressedAt = stage()->pointer().x();
        return;
    }
    const double moved = stage()->pointer().x() - _pressedAt;
    // The small threshold counts only until the drag begins. After that the page follows even back
    // across its start.
    if (!_isDragged && std::abs(moved) < optimizeSize(10))
        return;
    _isDragged = _wasDragged = true;
    Tween::stop(this);
    setPosition(std::clamp(moved, -width(), width()), 0);
}

/// A flick needs hardly any way, a slow hand most of the page's width.
void ModeChangeableBaseMode::release()
{
    if (!std::exchange(_isDragged, false))
        return;
    const bool isFlick = clock::uptimeMs() - _pressTime < 250;
    // On a page 400 wide a slow drag must reach 280. One of 250 goes back, unless it took less
    // than 250 ms.
    const double threshold = isFlick ? optimizeSize(5) : 0.7 * width();
    if (std::abs(x()) < threshold || _drag->wasTaken())
        slideTo(0);
    else
        slideTo(x() > 0 ? width() : -width());
}

void ModeChangeableBaseMode::slideTo(double x)
{
    using Told = ModeChangeableModeEvent;
    Tween slide{.x = x, .seconds = 0.3, .easing = easing::easeOutBack};
    // Going back to 0 tells nobody. To the right means the page before, to the left the next, told
    // only when the slide is over.
    if (x != 0)
        slide.onComplete = {this, [this, x] { dispatchEvent(make<Told>(x > 0 ? Told::TO_PREV : Told::TO_NEXT)); }};
    slide.run(share(this));
}

}  // namespace aulivo
