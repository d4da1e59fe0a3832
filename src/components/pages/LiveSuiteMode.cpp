/*
 * Builds the tablet form of the live room, where one SuiteViews holds the board, the switchable
 * area, the banners and the three video seats. Layouts that the user turns to arrive through
 * didTurn and go to whereabouts; those chosen by a request come back through showLayout. Speakers
 * and desktop streams only rearrange the views and leave the chosen layout alone.
 */
#include "components/pages/LiveSuiteMode.h"

#include "components/areas/LiveSwitchableComponent.h"
#include "components/pages/LayoutPlayModeManager.h"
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
    // The situation is handed over as a function, so that it can be asked afresh whenever the
    // views are arranged. A desktop counts by the sharing status here, not by the seat's stream.
    _views = make<SuiteViews>(
        SuiteViews::Views{make<LiveWhiteboardComponent>(), make<LiveSwitchableComponent>(), make<LiveBannerComponent>(),
                          make<LivePresenterSeatComponent>(), make<LiveSpeakerSeatComponent>(), sharing},
        [] { return SuiteViews::Situation{UserList::getInstance()->isPresentSpeaker(), isDesktopShared()}; },
        SuiteViews::BoardPlace::All);
    _views->didTurn = {this, [this](int layout) { whereabouts.turnTo(layout); }};
    fillWith(_views);
    UserList::getInstance()->addEventListener({UserListEvent::DID_ADD_SPEAKER, UserListEvent::DID_REMOVE_SPEAKER},
                                              {this, [this] { _views->moveSpeaker(); }});
    sharing->addEventListener({VideoComponentModelEvent::DID_PLAY_STREAM, VideoComponentModelEvent::WILL_STOP_STREAM},
                              {this, [this] { _views->arrange(); }});
}

void LiveSuiteMode::requestLayout(std::uint32_t request)
{
    using Request = LiveLayoutRequestType;
    // The board's request leads to the layout it shares with the desktop, while phones take
    // MAX_WB_LAYOUT for it. A request for the chat needs no layout of its own and gets the
    // default.
    switch (request) {
    case Request::AUDIENCE_VIDEO_MAX: return whereabouts.choose(Layouts::MAX_VIDEO_LAYOUT);
    case Request::AUDIENCE_WHITEBOARD_MAX: return whereabouts.choose(Layouts::MAX_WB_AND_SHARING_LAYOUT);
    default: return whereabouts.choose(Layouts::DEFAULT_LAYOUT);
    }
}

void LiveSuiteMode::showLayout(int layout)
{
    _views->show(layout);
}

void LiveSuiteMode::removeLayoutManagerEvent()
{
    _views->removeLayoutManagerEvent();
}

}  // namespace aulivo
