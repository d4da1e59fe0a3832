#include "components/pages/LiveSuiteMode.h"

#include "components/areas/LiveSwitchableComponent.h"
#include "components/pages/LayoutPlayModeManager.h"
#include "components/pages/LayoutPlayModeManagerEvent.h"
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
    using Changed = LayoutPlayModeManagerEvent;
    Layouts::getInstance()->addEventListener({Changed::DID_UPDATE_LAYOUT_DEFAULT, Changed::DID_UPDATE_LAYOUT_MAX_VIDEO,
                                              Changed::DID_UPDATE_LAYOUT_MAX_WB_AND_SHARING},
                                             {this, &LiveSuiteMode::onLayout});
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
    switch (request) {
    case Request::AUDIENCE_VIDEO_MAX: return whereabouts.choose(Layouts::MAX_VIDEO_LAYOUT);
    case Request::AUDIENCE_WHITEBOARD_MAX: return whereabouts.choose(Layouts::MAX_WB_AND_SHARING_LAYOUT);
    default: return whereabouts.choose(Layouts::DEFAULT_LAYOUT);
    }
}

void LiveSuiteMode::showLayout(int layout)
{
    _views->updateVisibilities();  // a shared desktop takes the board's place
    Layouts::getInstance()->setCurrentLayout(layout);
}

void LiveSuiteMode::onLayout()
{
    _views->arrange();
    whereabouts.turnTo(Layouts::getInstance()->currentLayout());
}

void LiveSuiteMode::removeLayoutManagerEvent()
{
    Layouts::getInstance()->removeEventListenersOf(this);
}

}  // namespace aulivo
