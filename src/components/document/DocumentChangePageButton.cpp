/*
 * Offers a button for turning pages, whose skin follows its direction and whether there is a page
 * to go to. Its own click listener is added in initialize and holds back clicks that lead nowhere
 * or come too soon, so listeners that act on a click have to be added after it. Press, release and
 * click all end their propagation here.
 */
#include "components/document/DocumentChangePageButton.h"

#include "runtime/input/PointerEvent.h"
#include "runtime/time/Clock.h"
#include "skins/SkinBase.h"
#include "skins/SkinConst.h"

namespace aulivo {

void DocumentChangePageButton::initialize()
{
    PushButton::initialize();
    containment = Containment::Uncontained;
    applySkin();
    addEventListener({PointerEvent::press, PointerEvent::release},
                     {this, [](Event& event) { event.stopPropagation(); }});
    addEventListener(PointerEvent::click, {this, &DocumentChangePageButton::filterClick});
}

void DocumentChangePageButton::applySkin()
{
    if (_isNext)
        setSkin(make<SkinBase>(_hasPage ? SkinConst::DocumentNextButtonSkin()
                                        : SkinConst::DocumentNextButtonDisabledSkin()));
    else
        setSkin(make<SkinBase>(_hasPage ? SkinConst::DocumentBackButtonSkin()
                                        : SkinConst::DocumentBackButtonDisabledSkin()));
}

void DocumentChangePageButton::setHasPage(bool hasPage)
{
    if (std::exchange(_hasPage, hasPage) != hasPage)
        applySkin();
}

/// Who taps too often turns one page.
void DocumentChangePageButton::filterClick(Event& event)
{
    event.stopPropagation();
    const double now = clock::now();
    // Only an accepted click moves the time stamp. After one at 1000, a click at 1400 is held back
    // and one at 1500 passes.
    if (!_hasPage || now - _lastClick < MIN_CLICK_INTERVAL)
        event.stopImmediatePropagation();
    else
        _lastClick = now;
}

}  // namespace aulivo
