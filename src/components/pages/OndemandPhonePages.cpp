#include "components/pages/OndemandPhonePages.h"

#include "business/room/CustomAreaUtil.h"
#include "components/areas/DescriptionComponent.h"
#include "components/chat/OndemandTextChatComponent.h"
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
    OndemandRoomPages::initialize();
    _ring = make<PageRing>();
    addChild(_ring);

    _videoMode = _ring->add(make<VideoMode>(mainVideo, subVideo, [this] { return hasSpeaker(); }));
    videoStatusManager->addEventListener(Recorded::DID_UPDATE_SPEAKER_STREAM, {this, [this] { _videoMode->layout(); }});

    sharingVideo->setFilters({parts::shadow()});
    _sharingMode = _ring->add(make<SingleViewMode>(sharingVideo, Layouts::MAX_SHARING_LAYOUT,
                                                   [this] { return videoStatusManager->sharingData() != nullptr; }));
    videoStatusManager->addEventListener(Recorded::DID_UPDATE_SHARING_STREAM,
                                         {this, &OndemandPhonePages::didUpdateSharing});

    _whiteboardMode = _ring->add(make<SingleViewMode>(whiteboard, Layouts::MAX_WB_LAYOUT));
    addTextPages();
    const auto banner = make<OndemandBannerComponent>();
    _ring->add(make<SingleViewMode>(banner, Layouts::MAX_BANNER_LAYOUT, [banner] { return banner->length() > 0; }));
}

void OndemandPhonePages::addTextPages()
{
    const auto define = OndemandDefine::getInstance();
    for (const std::uint32_t area : OndemandCustomAreaUtil::areaList()) {
        std::shared_ptr<SwitchableContainer> view;
        if (area == CustomAreaType::CHAT)
            view = make<OndemandTextChatComponent>();
        else
            view = make<DescriptionComponent>(define->ondemandTitle(), define->description());
        _textViews.push_back(view);
        _ring->add(make<SingleViewMode>(
            view, area == CustomAreaType::CHAT ? Layouts::MAX_CHAT_LAYOUT : Layouts::MAX_DESCRIPTION_LAYOUT));
    }
}

void OndemandPhonePages::enter(int playerLayout, bool isProtected)
{
    const bool isBoardWanted = playerLayout == Layouts::MAX_WB_AND_SHARING_LAYOUT;
    const bool isPeopleWanted = playerLayout == Layouts::MAX_VIDEO_LAYOUT;
    _ring->setEnableSwipe(!isProtected || !(isBoardWanted || isPeopleWanted));
    _ring->show(isBoardWanted ? _whiteboardMode : _videoMode);
    _ring->enter();
}

void OndemandPhonePages::setCoveredStrips(double top, double right)
{
    for (const auto& view : _textViews)
        view->setCoveredStrips(top, right);
}

void OndemandPhonePages::layout()
{
    OndemandRoomPages::layout();
    if (_ring)
        _ring->setSize(width(), height());
}

void OndemandPhonePages::destroy()
{
    _ring->destroy();
    OndemandRoomPages::destroy();
}

// What comes into view by itself

void OndemandPhonePages::didUpdateSharing()
{
    if (!videoStatusManager->sharingData() && _ring->current() == _sharingMode)
        _ring->step(1);
}

void OndemandPhonePages::showMovie()
{
    if (_ring->current() == _whiteboardMode)  // movies play over it
        return;
    _beforeMovie = _ring->current();
    _ring->show(_whiteboardMode);
}

void OndemandPhonePages::leaveMovie()
{
    const auto before = std::exchange(_beforeMovie, nullptr);
    if (before && _ring->current() == _whiteboardMode)
        _ring->show(before);
}

}  // namespace aulivo
