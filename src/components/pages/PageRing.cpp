#include "components/pages/PageRing.h"

#include "components/layout/ModeChangeableModeEvent.h"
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

PageRing::Page PageRing::add(const Page& page)
{
    using Thrown = ModeChangeableModeEvent;
    page->setVisible(false);
    page->addEventListener({Thrown::TO_PREV, Thrown::TO_NEXT},
                           {this, [this, page = page.get()](Event& event) {
                                if (_current.get() == page)  // else it has gone already
                                    thrown(event.type() == Thrown::TO_PREV ? -1 : 1);
                            }});
    page->setEnableSwipe(_enableSwipe);
    addChild(page);
    _pages.push_back(page);
    return page;
}

void PageRing::setEnableSwipe(bool enable)
{
    _enableSwipe = enable;
    for (const Page& page : _pages)
        page->setEnableSwipe(enable);
}

void PageRing::thrown(int direction)
{
    if (_enableSwipe)
        step(direction);
    else
        _current->setPosition(0, 0);  // it was thrown just before that was forbidden
}

void PageRing::step(int direction)
{
    const int count = static_cast<int>(_pages.size());
    int next = static_cast<int>(std::ranges::find(_pages, _current) - _pages.begin());
    do {
        next = (next + direction + count) % count;
    } while (!_pages[next]->isShowTarget());
    didStep(next);
    show(_pages[next], direction < 0 ? From::Left : From::Right);
}

void PageRing::show(const Page& page, From side, const std::function<void()>& then)
{
    if (page == _current)
        return;
    willShow(page);
    if (_current) {
        Tween::stop(_current.get());  // it no longer arrives
        _current->deactivate();
        _current->setVisible(false);
    }
    _current = page;
    page->setVisible(true);
    const auto arrived = [this, then] {
        _current->activate();
        if (then)
            then();
    };
    if (!stage()) {  // nobody sees it yet
        page->setPosition(0, 0);
        if (then)
            then();
        return;
    }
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
        page->setSize(width(), height());
}

void PageRing::destroy()
{
    for (const Page& page : _pages) {
        Tween::stop(page.get());
        page->removeEventListenersOf(this);
        page->destroy();
    }
    _pages.clear();
    _current = nullptr;
    removeAllChildren();
    QZContainer::destroy();
}

}  // namespace aulivo
