/*
 * Builds the phone form of the live room as a ring of pages and turns the presenter's requests
 * into one of them. A step that the user makes comes back through didStep, which logs it and tells
 * whereabouts. Requests go the other way: requestLayout picks a page, whereabouts keeps the
 * choice, and showLayout turns the ring. The ring is made in initialize, so nothing that touches
 * it may run earlier.
 */
#include "components/pages/LivePhonePages.h"

#include "business/room/CustomAreaUtil.h"
#include "clientAnalyzer/logs/ClientEventLogger.h"
#include "components/areas/DescriptionComponent.h"
#include "components/chat/LiveTextChatComponent.h"
#include "components/pages/LayoutPlayModeManager.h"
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
    fillWith(_ring);
    // The place serves the log alone; whereabouts works with the layout.
    _ring->didStep = {this, [this](int layout, int place) {
                          ClientEventLogger::submitOperation(OperationType::CHANGE_LAYOUT,
                                                             u"audience smartphone "_s + QString::number(place));
                          whereabouts.turnTo(layout);
                      }};

    const auto users = UserList::getInstance();
    _people = make<VideoMode>(make<LivePresenterSeatComponent>(), make<LiveSpeakerSeatComponent>(),
                              [users] { return users->isPresentSpeaker(); });
    // The speaker's coming and going changes how the page is divided, so it has to be laid out
    // again each time.
    users->addEventListener({UserListEvent::DID_ADD_SPEAKER, UserListEvent::DID_REMOVE_SPEAKER},
                            {this, [this] { _people->layout(); }});
    _ring->add(Layouts::MAX_VIDEO_LAYOUT, _people);
    _ring->add(Layouts::MAX_SHARING_LAYOUT, make<LiveSharingMode>());
    _ring->add(Layouts::MAX_WB_LAYOUT, make<SingleViewMode>(make<LiveWhiteboardComponent>()));
    addTextPages();
    const auto banner = make<LiveBannerComponent>();
    _ring->add(Layouts::MAX_BANNER_LAYOUT, make<SingleViewMode>(banner, [banner] { return banner->length() > 0; }));
}

void LivePhonePages::addTextPages()
{
    const auto define = LiveDefine::getInstance();
    // The text pages are added in the order of areaList, and an area that is not CHAT becomes a
    // description.
    for (const std::uint32_t area : LiveCustomAreaUtil::areaList()) {
        if (area == CustomAreaType::CHAT)
            _ring->addText(Layouts::MAX_CHAT_LAYOUT, make<LiveTextChatComponent>());
        else
            _ring->addText(Layouts::MAX_DESCRIPTION_LAYOUT,
                           make<DescriptionComponent>(define->seminarTitle(), define->description()));
    }
}

void LivePhonePages::requestLayout(std::uint32_t request)
{
    using Request = LiveLayoutRequestType;
    // Set again with each request, so that swiping comes back once a request no longer holds the
    // audience. isHeld reads the room's data, not the argument.
    _ring->setEnableSwipe(!isHeld());
    int layout = Layouts::MAX_VIDEO_LAYOUT;
    if (request == Request::AUDIENCE_WHITEBOARD_MAX)
        layout = Layouts::MAX_WB_LAYOUT;
    else if (request == Request::AUDIENCE_MAIN_CHAT)
        layout = LiveCustomAreaUtil::initActiveType() == CustomAreaType::CHAT ? Layouts::MAX_CHAT_LAYOUT
                                                                              : Layouts::MAX_DESCRIPTION_LAYOUT;
    // A chat request in a room whose ring has no chat page, for example, ends at the video.
    whereabouts.choose(_ring->has(layout) ? layout : Layouts::MAX_VIDEO_LAYOUT);
}

}  // namespace aulivo
