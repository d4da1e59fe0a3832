/*
 * Builds the phone form of a recording's room as a ring of pages around the seats and the board
 * that the base class makes. enter translates the layout stored for the player into a page and
 * decides whether the user may swipe. Steps in the ring go to whereabouts, and stream updates from
 * the video data lay out the people's page or lead away from a desktop that has closed.
 */
#include "components/pages/OndemandPhonePages.h"

#include "business/room/CustomAreaUtil.h"
#include "components/areas/DescriptionComponent.h"
#include "components/chat/OndemandTextChatComponent.h"
#include "components/pages/LayoutPlayModeManager.h"
#include "components/pages/SingleViewMode.h"
#include "components/pages/VideoMode.h"
#include "components/room/OndemandBannerComponent.h"
#include "components/video/OndemandPresenterSeatComponent.h"
#include "components/video/OndemandSharingSeatComponent.h"
#include "components/video/OndemandSpeakerSeatComponent.h"
#include "components/whiteboard/OndemandWhiteboardComponent.h"
#include "ui/parts.h"

namespace aulivo {

using Layouts = LayoutPlayModeManager;
using Recorded = OndemandVideoDataManagerEvent;

void OndemandPhonePages::initialize()
{
    // The base class has to go first: the seats, the board and videoStatusManager used below are
    // made there.
    OndemandRoomPages::initialize();
    _ring = make<PageRing>();
    fillWith(_ring);
    _ring->didStep = {this, [this](int layout, int) { whereabouts.turnTo(layout); }};

    const auto people = make<VideoMode>(mainVideo, subVideo, [this] { return hasSpeaker(); });
    // The listener holds a plain pointer and so does not own the page; the page must live as long
    // as it can be called.
    videoStatusManager->addEventListener(Recorded::DID_UPDATE_SPEAKER_STREAM,
                                         {this, [page = people.get()] { page->layout(); }});
    _ring->add(Layouts::MAX_VIDEO_LAYOUT, people);

    sharingVideo->setFilters({parts::shadow()});
    // Asked afresh at each visit, so the page counts as worth showing just while there is sharing
    // data.
    const auto isShared = [this] { return videoStatusManager->sharingData() != nullptr; };
    _ring->add(Layouts::MAX_SHARING_LAYOUT, make<SingleViewMode>(sharingVideo, isShared));
    videoStatusManager->addEventListener(Recorded::DID_UPDATE_SHARING_STREAM,
                                         {this, &OndemandPhonePages::didUpdateSharing});

    _ring->add(Layouts::MAX_WB_LAYOUT, make<SingleViewMode>(whiteboard));
    addTextPages();
    const auto banner = make<OndemandBannerComponent>();
    _ring->add(Layouts::MAX_BANNER_LAYOUT, make<SingleViewMode>(banner, [banner] { return banner->length() > 0; }));
}

void OndemandPhonePages::addTextPages()
{
    const auto define = OndemandDefine::getInstance();
    // Text pages are added in the order of areaList, after the board and before the banners.
    for (const std::uint32_t area : OndemandCustomAreaUtil::areaList()) {
        if (area == CustomAreaType::CHAT)
            _ring->addText(Layouts::MAX_CHAT_LAYOUT, make<OndemandTextChatComponent>());
        else
            _ring->addText(Layouts::MAX_DESCRIPTION_LAYOUT,
                           make<DescriptionComponent>(define->ondemandTitle(), define->description()));
    }
}

void OndemandPhonePages::enter(int playerLayout, bool isProtected)
{
    const bool isBoardWanted = playerLayout == Layouts::MAX_WB_AND_SHARING_LAYOUT;
    const bool isPeopleWanted = playerLayout == Layouts::MAX_VIDEO_LAYOUT;
    // Protection holds only for the two layouts that name a page. A protected
    // MAX_WB_AND_SHARING_LAYOUT shows the board with swiping off; a protected DEFAULT_LAYOUT shows
    // the video and leaves swiping on.
    _ring->setEnableSwipe(!isProtected || !(isBoardWanted || isPeopleWanted));
    whereabouts.choose(isBoardWanted ? Layouts::MAX_WB_LAYOUT : Layouts::MAX_VIDEO_LAYOUT);
    showWhereabouts();
}

/// Who looks at a desktop that closes is led on to the next page.
void OndemandPhonePages::didUpdateSharing()
{
    // A desktop that opens turns no page; the user finds it by swiping.
    if (videoStatusManager->sharingData())
        return;
    whereabouts.end(Show::Desktop);
    // Somebody on another page stays there, as nothing vanishes before their eyes.
    if (_ring->isAt(Layouts::MAX_SHARING_LAYOUT))
        _ring->step(1);
}

}  // namespace aulivo
