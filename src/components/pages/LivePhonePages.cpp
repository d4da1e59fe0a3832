#include "components/pages/LivePhonePages.h"

#include "business/room/CustomAreaUtil.h"
#include "clientAnalyzer/logs/ClientEventLogger.h"
#include "components/areas/DescriptionComponent.h"
#include "components/chat/LiveTextChatComponent.h"
#include "components/layout/LayoutPlayModeManager.h"
#include "components/layout/LayoutPlayModeManagerEvent.h"
#include "components/layout/ModeChangeableModeEvent.h"
#include "components/pages/LiveBannerMode.h"
#include "components/pages/LiveSharingMode.h"
#include "components/pages/LiveVideoMode.h"
#include "components/whiteboard/LiveWhiteboardComponent.h"
#include "data/LiveLayoutRequestType.h"
#include "data/OperationType.h"
#include "runtime/tween/Tween.h"
#include "skins/SkinConst.h"

namespace aulivo {

using Layouts = LayoutPlayModeManager;

void LivePhonePages::initialize()
{
    LiveRoomPages::initialize();
    _background = SkinConst::defaultBackgroundSkin();
    addChild(_background);
    addPage(make<LiveVideoMode>(), Layouts::MAX_VIDEO_LAYOUT);
    _sharingMode = addPage(make<LiveSharingMode>(), Layouts::MAX_SHARING_LAYOUT);
    const auto addView = [this](const std::shared_ptr<QZContainer>& view, Layouts::Layout layout) {
        return addPage(make<SingleViewMode>(view, layout), layout);
    };
    _whiteboardMode = addView(make<LiveWhiteboardComponent>(), Layouts::MAX_WB_LAYOUT);
    const auto define = LiveDefine::getInstance();
    const auto addTexts = [&](const std::shared_ptr<SwitchableContainer>& view, Layouts::Layout layout) {
        _textViews.push_back(view);
        addView(view, layout);
    };
    for (const std::uint32_t area : LiveCustomAreaUtil::areaList()) {
        if (area == CustomAreaType::CHAT)
            addTexts(make<LiveTextChatComponent>(), Layouts::MAX_CHAT_LAYOUT);
        else
            addTexts(make<DescriptionComponent>(define->seminarTitle(), define->description()),
                     Layouts::MAX_DESCRIPTION_LAYOUT);
    }
    addPage(make<LiveBannerMode>(), Layouts::MAX_BANNER_LAYOUT);

    using Changed = LayoutPlayModeManagerEvent;
    const auto layouts = Layouts::getInstance();
    layouts->addEventListener({Changed::DID_UPDATE_LAYOUT_MAX_VIDEO, Changed::DID_UPDATE_LAYOUT_MAX_WB,
                               Changed::DID_UPDATE_LAYOUT_MAX_CHAT, Changed::DID_UPDATE_LAYOUT_MAX_DESCRIPTION},
                              {this, [this](Changed& event) { adjustLayout(event.layoutIndex()); }});
    layouts->addEventListener(Changed::DONT_UPDATE_LAYOUT, {this, [this] { setBeforeMovieLayout(_current); }});
    adjustLayout(layouts->currentLayout());
}

LivePhonePages::Page LivePhonePages::addPage(const Page& page, int layout)
{
    using Thrown = ModeChangeableModeEvent;
    page->setVisible(false);
    const auto thrown = [this, page = page.get()](int direction) {
        if (_current >= 0 && _ring[_current].get() == page)  // else another one has taken its place meanwhile
            step(direction);
    };
    page->addEventListener(Thrown::TO_PREV, {this, [thrown] { thrown(-1); }});
    page->addEventListener(Thrown::TO_NEXT, {this, [thrown] { thrown(1); }});
    addChild(page);
    _ring.push_back(page);
    _byLayout.emplace(layout, page);
    return page;
}

void LivePhonePages::enter()
{
    LiveRoomPages::enter();
    _ring[_current]->activate();
}

void LivePhonePages::layout()
{
    LiveRoomPages::layout();
    if (_background) {
        _background->setWidth(width());
        _background->setHeight(height());
    }
    for (const Page& page : _ring)
        page->setSize(width(), height());
}

void LivePhonePages::setCoveredStrips(double top, double right)
{
    for (const auto& view : _textViews)
        view->setCoveredStrips(top, right);
}

void LivePhonePages::removeLayoutManagerEvent()
{
    Layouts::getInstance()->removeEventListenersOf(this);
}

void LivePhonePages::destroy()
{
    stopFollowing();  // while the models are still there
    for (const Page& page : _ring) {
        Tween::stop(page.get());
        page->removeEventListenersOf(this);
        page->destroy();
    }
    LiveRoomPages::destroy();
}

// The presenter's wishes

void LivePhonePages::requestLayout(std::uint32_t request)
{
    using Request = LiveLayoutRequestType;
    _request = request;
    allowSwipes();
    int layout = Layouts::MAX_VIDEO_LAYOUT;
    if (request == Request::AUDIENCE_WHITEBOARD_MAX)
        layout = Layouts::MAX_WB_LAYOUT;
    else if (request == Request::AUDIENCE_MAIN_CHAT)
        layout = LiveCustomAreaUtil::initActiveType() == CustomAreaType::CHAT ? Layouts::MAX_CHAT_LAYOUT
                                                                              : Layouts::MAX_DESCRIPTION_LAYOUT;
    if (!_byLayout.contains(layout))
        layout = Layouts::MAX_VIDEO_LAYOUT;
    Layouts::getInstance()->setCurrentLayout(layout);
    if (protectedSwipe())
        adjustLayout(layout);  // another page may just be coming in
}

/// The presenter decides what is seen.
bool LivePhonePages::protectedSwipe() const
{
    using Request = LiveLayoutRequestType;
    return LiveDefine::getInstance()->isLayoutProtect() &&
           (_request == Request::AUDIENCE_VIDEO_MAX || _request == Request::AUDIENCE_WHITEBOARD_MAX);
}

void LivePhonePages::allowSwipes()
{
    for (const Page& page : _ring)
        page->setEnableSwipe(!protectedSwipe());
}

// From page to page

int LivePhonePages::indexOf(const Page& page) const
{
    return static_cast<int>(std::ranges::find(_ring, page) - _ring.begin());
}

void LivePhonePages::adjustLayout(int layout)
{
    const auto page = _byLayout.find(layout);
    changeMode(page == _byLayout.end() ? 0 : indexOf(page->second));
}

/// Around the ring, past pages on which there is nothing to see.
void LivePhonePages::step(int direction)
{
    if (protectedSwipe()) {
        _ring[_current]->setPosition(0, 0);  // it was thrown just before the presenter's wish came
        return;
    }
    const int count = static_cast<int>(_ring.size());
    int next = _current;
    do {
        next = (next + direction + count) % count;
    } while (!_ring[next]->isShowTarget());
    ClientEventLogger::submitOperation(OperationType::CHANGE_LAYOUT, u"audience smartphone "_s + QString::number(next));
    changeMode(next, direction < 0 ? From::Left : From::Right);
}

void LivePhonePages::changeMode(int index, From side, const std::function<void()>& then)
{
    if (index == _current)
        return;
    setBeforeMovieLayout(index);
    if (_current >= 0) {
        Tween::stop(_ring[_current].get());  // it no longer arrives
        _ring[_current]->deactivate();
        _ring[_current]->setVisible(false);
    }
    _current = index;
    const Page page = _ring[index];
    page->setVisible(true);
    allowSwipes();
    const auto arrived = [this, then] {
        _ring[_current]->activate();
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

// Movies and shared desktops

void LivePhonePages::movieStart()
{
    const int left = _current;
    _afterMovie = indexOf(isMovieThere() ? _whiteboardMode : _sharingMode);  // movies play over the board
    changeMode(_afterMovie, From::Right, [this] { _didChangeForMovie = true; });
    _beforeMovie = left;
}

void LivePhonePages::movieTerminate()
{
    if (!std::exchange(_didChangeForMovie, false))
        return;
    if (_current == _afterMovie)
        changeMode(_beforeMovie);
}

/// Who goes elsewhere meanwhile stays there.
void LivePhonePages::setBeforeMovieLayout(int index)
{
    const bool isDesktopPage = isDesktopShared() && index == indexOf(_sharingMode);
    if (_didChangeForMovie && !isDesktopPage)
        _beforeMovie = index;
}

}  // namespace aulivo
