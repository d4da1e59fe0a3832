#include "components/pages/OndemandSuiteMode.h"

#include "components/areas/OndemandSwitchableComponent.h"
#include "components/pages/LayoutPlayModeManager.h"
#include "components/pages/LayoutPlayModeManagerEvent.h"
#include "components/pages/ResolutionLimitEvent.h"
#include "components/pages/SuiteViews.h"
#include "components/room/OndemandBannerComponent.h"
#include "components/video/OndemandPresenterSeatComponent.h"
#include "components/video/OndemandSharingSeatComponent.h"
#include "components/video/OndemandSpeakerSeatComponent.h"
#include "components/whiteboard/OndemandWhiteboardComponent.h"

namespace aulivo {

using Layouts = LayoutPlayModeManager;
using Recorded = OndemandVideoDataManagerEvent;

void OndemandSuiteMode::initialize()
{
    OndemandRoomPages::initialize();
    _views = make<SuiteViews>(
        SuiteViews::Views{whiteboard, make<OndemandSwitchableComponent>(), make<OndemandBannerComponent>(), mainVideo,
                          subVideo, sharingVideo},
        [this] { return SuiteViews::Situation{hasSpeaker(), videoStatusManager->sharingData() != nullptr}; },
        SuiteViews::BoardPlace::Box);
    addChild(_views);

    using Changed = LayoutPlayModeManagerEvent;
    Layouts::getInstance()->addEventListener({Changed::DID_UPDATE_LAYOUT_DEFAULT, Changed::DID_UPDATE_LAYOUT_MAX_VIDEO,
                                              Changed::DID_UPDATE_LAYOUT_MAX_WB_AND_SHARING},
                                             {this, &OndemandSuiteMode::onLayout});
    videoStatusManager->addEventListener(Recorded::DID_UPDATE_SHARING_STREAM, {this, &OndemandSuiteMode::arrange});
    videoStatusManager->addEventListener(Recorded::DID_UPDATE_SPEAKER_STREAM,
                                         {this, [this] { _views->moveSpeaker(); }});
}

void OndemandSuiteMode::enter(int playerLayout, bool /*isProtected*/)
{
    const bool isKnown =
        playerLayout == Layouts::MAX_VIDEO_LAYOUT || playerLayout == Layouts::MAX_WB_AND_SHARING_LAYOUT;
    whereabouts.choose(isKnown ? playerLayout : Layouts::DEFAULT_LAYOUT);
    showWhereabouts();
    arrange();
}

void OndemandSuiteMode::showLayout(int layout)
{
    Layouts::getInstance()->setCurrentLayout(layout);
}

void OndemandSuiteMode::onLayout()
{
    arrange();
    whereabouts.turnTo(Layouts::getInstance()->currentLayout());
}

void OndemandSuiteMode::arrange()
{
    using Limit = ResolutionLimitEvent;
    _views->arrange();
    if (Layouts::getInstance()->currentLayout() == Layouts::MAX_VIDEO_LAYOUT)
        dispatchEvent(make<Limit>(Limit::CLEAR));
    else
        dispatchEvent(make<Limit>(Limit::CHANGE, OndemandDefine::getInstance()->videoSmallLayoutLimitResolution()));
}

void OndemandSuiteMode::layout()
{
    OndemandRoomPages::layout();
    if (_views)
        _views->setSize(width(), height());
}

void OndemandSuiteMode::destroy()
{
    Layouts::getInstance()->removeEventListenersOf(this);
    _views->destroy();
    OndemandRoomPages::destroy();
}

}  // namespace aulivo
