#include "components/pages/LivePhonePages.h"

#include "business/room/CustomAreaUtil.h"
#include "clientAnalyzer/logs/ClientEventLogger.h"
#include "components/areas/DescriptionComponent.h"
#include "components/chat/LiveTextChatComponent.h"
#include "components/layout/LayoutPlayModeManager.h"
#include "components/layout/LayoutPlayModeManagerEvent.h"
#include "components/pages/LiveSharingMode.h"
#include "components/pages/SingleViewMode.h"
#include "components/pages/VideoMode.h"
#include "components/room/LiveBannerComponent.h"
#include "components/video/LivePresenterSeatComponent.h"
#include "components/video/LiveSpeakerSeatComponent.h"
#include "components/whiteboard/LiveWhiteboardComponent.h"
#include "data/LiveLayoutRequestType.h"
#include "data/OperationType.h"
#include "foundation/users/UserList.h"

namespace aulivo {

using Layouts = LayoutPlayModeManager;

void LivePhonePages::initialize()
{
    LiveRoomPages::initialize();
    _ring = make<PageRing>();
    addChild(_ring);
    _ring->willShow = {this, &LivePhonePages::setBeforeMovieLayout};
    _ring->didStep = {this, [](int index) {
                          ClientEventLogger::submitOperation(OperationType::CHANGE_LAYOUT,
                                                             u"audience smartphone "_s + QString::number(index));
                      }};
    const auto users = UserList::getInstance();
    _videoMode = addPage(make<VideoMode>(make<LivePresenterSeatComponent>(), make<LiveSpeakerSeatComponent>(),
                                         [users] { return users->isPresentSpeaker(); }),
                         Layouts::MAX_VIDEO_LAYOUT);
    users->addEventListener({UserListEvent::DID_ADD_SPEAKER, UserListEvent::DID_REMOVE_SPEAKER},
                            {this, [this] { _videoMode->layout(); }});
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
    const auto banner = make<LiveBannerComponent>();
    addPage(make<SingleViewMode>(banner, Layouts::MAX_BANNER_LAYOUT, [banner] { return banner->length() > 0; }),
            Layouts::MAX_BANNER_LAYOUT);

    using Changed = LayoutPlayModeManagerEvent;
    const auto layouts = Layouts::getInstance();
    layouts->addEventListener({Changed::DID_UPDATE_LAYOUT_MAX_VIDEO, Changed::DID_UPDATE_LAYOUT_MAX_WB,
                               Changed::DID_UPDATE_LAYOUT_MAX_CHAT, Changed::DID_UPDATE_LAYOUT_MAX_DESCRIPTION},
                              {this, [this](Changed& event) { adjustLayout(event.layoutIndex()); }});
    layouts->addEventListener(Changed::DONT_UPDATE_LAYOUT, {this, [this] { setBeforeMovieLayout(_ring->current()); }});
    adjustLayout(layouts->currentLayout());
}

LivePhonePages::Page LivePhonePages::addPage(const Page& page, int layout)
{
    _byLayout.emplace(layout, page);
    return _ring->add(page);
}

void LivePhonePages::enter()
{
    LiveRoomPages::enter();
    _ring->enter();
}

void LivePhonePages::layout()
{
    LiveRoomPages::layout();
    if (_ring)
        _ring->setSize(width(), height());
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
    UserList::getInstance()->removeEventListenersOf(this);
    _ring->destroy();
    LiveRoomPages::destroy();
}

// The presenter's wishes

void LivePhonePages::requestLayout(std::uint32_t request)
{
    using Request = LiveLayoutRequestType;
    _request = request;
    _ring->setEnableSwipe(!protectedSwipe());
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

// From page to page

void LivePhonePages::adjustLayout(int layout)
{
    const auto page = _byLayout.find(layout);
    _ring->show(page == _byLayout.end() ? _videoMode : page->second);
}

// Movies and shared desktops

void LivePhonePages::movieStart()
{
    const Page left = _ring->current();
    _afterMovie = isMovieThere() ? _whiteboardMode : _sharingMode;  // movies play over the board
    _ring->show(_afterMovie, PageRing::From::Right, [this] { _didChangeForMovie = true; });
    _beforeMovie = left;
}

void LivePhonePages::movieTerminate()
{
    if (!std::exchange(_didChangeForMovie, false))
        return;
    if (_ring->current() == _afterMovie)
        _ring->show(_beforeMovie);
}

/// Who goes elsewhere meanwhile stays there.
void LivePhonePages::setBeforeMovieLayout(const Page& page)
{
    const bool isDesktopPage = isDesktopShared() && page == _sharingMode;
    if (_didChangeForMovie && !isDesktopPage)
        _beforeMovie = page;
}

}  // namespace aulivo
