/*
 * Keeps pages in a ring and shows one of them at a time. Pages are added hidden; `show` hides the
 * present one, brings the new one in from a side, and once that has arrived tells
 * LayoutPlayModeManager its layout. A page that the user throws out reports it with an event,
 * which leads through `thrown` and `step` to the next page with something to see. `_current` is an
 * index into `_pages`, so the order of adding is the order of the ring.
 */
#include "components/pages/PageRing.h"

#include "components/areas/SwitchableContainer.h"
#include "components/pages/LayoutPlayModeManager.h"
#include "components/pages/ModeChangeableModeEvent.h"
#include "components/pages/SingleViewMode.h"
#include "runtime/tween/Tween.h"
#include "skins/SkinConst.h"

namespace aulivo {

void PageRing::initialize()
{
    QZContainer::initialize();
    containment = Containment::Uncontained;
    _background = SkinConst::defaultBackgroundSkin();
    addChild(_background);
}

void PageRing::add(int layout, const std::shared_ptr<ModeChangeableBaseMode>& page)
{
    using Thrown = ModeChangeableModeEvent;
    page->setVisible(false);
    page->addEventListener({Thrown::TO_PREV, Thrown::TO_NEXT},
                           {this, [this, layout](Event& event) {
                                if (isAt(layout))  // else it has gone already
                                    thrown(event.type() == Thrown::TO_PREV ? -1 : 1);
                            }});
    addChild(page);
    _pages.push_back({layout, page});
}

void PageRing::addText(int layout, const std::shared_ptr<SwitchableContainer>& text)
{
    // Kept a second time by its own type, because the page knows the text only as a plain
    // container and `setCoveredStrips` has to reach it.
    _texts.push_back(text);
    add(layout, make<SingleViewMode>(text));
}

void PageRing::setCoveredStrips(double top, double right)
{
    for (const auto& text : _texts)
        text->setCoveredStrips(top, right);
}

// A layout without a page gives the size of the list, which is what `has` tests for. `show` uses
// the place as an index, so its layout must have been added before.
int PageRing::placeOf(int layout) const
{
    return static_cast<int>(std::ranges::find(_pages, layout, &Page::layout) - _pages.begin());
}

void PageRing::setEnableSwipe(bool enable)
{
    for (const Page& page : _pages)
        page.view->setEnableSwipe(enable);
}

void PageRing::thrown(int direction)
{
    const auto& page = _pages[_current].view;
    if (page->enableSwipe())
        step(direction);
    else
        page->setPosition(0, 0);  // it was thrown just before that was forbidden
}

void PageRing::step(int direction)
{
    const int count = static_cast<int>(_pages.size());
    int next = _current;
    do {
        // Adding `count` keeps the remainder from being negative: with 4 pages, going back from
        // place 0 gives (0 - 1 + 4) % 4 = 3.
        next = (next + direction + count) % count;
    } while (!_pages[next].view->isShowTarget());
    // The listener hears of the step before `_current` changes and before the new page slides in.
    didStep(_pages[next].layout, next);
    show(next, direction < 0 ? From::Left : From::Right);
}

void PageRing::show(int place, From side)
{
    if (place == _current)
        return;
    if (_current >= 0) {
        const auto& left = _pages[_current].view;
        left->letGo();
        left->setVisible(false);
    }
    _current = place;
    const auto& [layout, page] = _pages[place];
    page->setVisible(true);
    const auto arrived = [layout = layout] { LayoutPlayModeManager::getInstance()->setCurrentLayout(layout); };
    if (!stage()) {  // nobody sees it yet
        page->setPosition(0, 0);
        return arrived();
    }
    // The page starts just outside the edge it comes from, so the previous one enters from the
    // left and the next one from the right.
    page->setPosition(side == From::Left ? -width() : width(), 0);
    Tween{.x = 0, .seconds = 0.3, .easing = easing::easeOutBack, .onComplete = {this, arrived}}.run(page);
}

void PageRing::layout()
{
    QZContainer::layout();
    if (_background) {
        _background->setWidth(width());
        _background->setHeight(height());
    }
    for (const Page& page : _pages)
        page.view->setSize(width(), height());
}

void PageRing::destroy()
{
    stopListening();
    for (const Page& page : _pages)
        page.view->destroy();
    _pages.clear();
    _current = -1;
    removeAllChildren();
    QZContainer::destroy();
}

}  // namespace aulivo
