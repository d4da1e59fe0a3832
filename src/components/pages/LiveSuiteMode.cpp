#include "components/pages/LiveSuiteMode.h"

#include "components/areas/LiveSwitchableComponent.h"
#include "components/layout/LayoutPlayModeManager.h"
#include "components/layout/LayoutPlayModeManagerEvent.h"
#include "components/pages/SuiteViews.h"
#include "components/room/LiveBannerComponent.h"
#include "components/video/LivePresenterSeatComponent.h"
#include "components/video/LiveSharingSeatComponent.h"
#include "components/video/LiveSpeakerSeatComponent.h"
#include "components/whiteboard/LiveWhiteboardComponent.h"
#include "data/LiveLayoutRequestType.h"
#include "foundation/users/UserList.h"

namespace aulivo {

using Layouts = LayoutPlayModeManager;

void LiveSuiteMode::initialize()
{
    LiveRoomPages::initialize();
    const auto sharing = make<LiveSharingSeatComponent>();
    _views = make<SuiteViews>(
        SuiteViews::Views{make<LiveWhiteboardComponent>(), make<LiveSwitchableComponent>(), make<LiveBannerComponent>(),
                          make<LivePresenterSeatComponent>(), make<LiveSpeakerSeatComponent>(), sharing},
        [] { return SuiteViews::Situation{UserList::getInstance()->isPresentSpeaker(), isDesktopShared()}; },
        SuiteViews::BoardPlace::All);
    addChild(_views);
    followLayout();
    UserList::getInstance()->addEventListener({UserListEvent::DID_ADD_SPEAKER, UserListEvent::DID_REMOVE_SPEAKER},
                                              {this, [this] { _views->moveSpeaker(); }});
    sharing->addEventListener({VideoComponentModelEvent::DID_PLAY_STREAM, VideoComponentModelEvent::WILL_STOP_STREAM},
                              {this, [this] { _views->arrange(); }});
}

void LiveSuiteMode::layout()
{
    LiveRoomPages::layout();
    if (_views)
        _views->setSize(width(), height());
}

void LiveSuiteMode::destroy()
{
    stopFollowing();  // while the models are still there
    UserList::getInstance()->removeEventListenersOf(this);
    _views->destroy();
    LiveRoomPages::destroy();
}

// The layout

void LiveSuiteMode::requestLayout(std::uint32_t request)
{
    using Request = LiveLayoutRequestType;
    const auto layouts = Layouts::getInstance();
    switch (request) {
    case Request::AUDIENCE_VIDEO_MAX: return layouts->setCurrentLayout(Layouts::MAX_VIDEO_LAYOUT);
    case Request::AUDIENCE_WHITEBOARD_MAX: return layouts->setCurrentLayout(Layouts::MAX_WB_AND_SHARING_LAYOUT);
    default: return layouts->setCurrentLayout(Layouts::DEFAULT_LAYOUT);
    }
}

void LiveSuiteMode::followLayout()
{
    using Changed = LayoutPlayModeManagerEvent;
    const auto layouts = Layouts::getInstance();
    layouts->addEventListener({Changed::DID_UPDATE_LAYOUT_DEFAULT, Changed::DID_UPDATE_LAYOUT_MAX_VIDEO,
                               Changed::DID_UPDATE_LAYOUT_MAX_WB_AND_SHARING},
                              {this, [this] {
                                   _views->arrange();
                                   rememberLayout();
                               }});
    layouts->addEventListener(Changed::DONT_UPDATE_LAYOUT, {this, &LiveSuiteMode::rememberLayout});
}

void LiveSuiteMode::removeLayoutManagerEvent()
{
    Layouts::getInstance()->removeEventListenersOf(this);
}

/// The layout that somebody chooses during a movie stays afterwards.
void LiveSuiteMode::rememberLayout()
{
    if (_didChangeLayoutForMovie)
        _beforeMovieLayout = Layouts::getInstance()->currentLayout();
}

void LiveSuiteMode::movieStart()
{
    const auto layouts = Layouts::getInstance();
    _didChangeLayoutForMovie = false;
    _views->updateVisibilities();
    if (layouts->currentLayout() != Layouts::MAX_VIDEO_LAYOUT)
        return;
    _beforeMovieLayout = Layouts::MAX_VIDEO_LAYOUT;
    layouts->setCurrentLayout(Layouts::MAX_WB_AND_SHARING_LAYOUT);
    _didChangeLayoutForMovie = true;
}

void LiveSuiteMode::movieTerminate()
{
    const auto layouts = Layouts::getInstance();
    _views->updateVisibilities();
    const bool isStillThere = layouts->currentLayout() == Layouts::MAX_WB_AND_SHARING_LAYOUT;
    if (std::exchange(_didChangeLayoutForMovie, false) && isStillThere)
        layouts->setCurrentLayout(_beforeMovieLayout);
}

}  // namespace aulivo
