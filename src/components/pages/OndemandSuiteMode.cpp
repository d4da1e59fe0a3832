/*
 * Builds the tablet form of a recording's room from the base class's seats and board, and keeps
 * the limit on video resolution in step with the layout. Turns by the user go to whereabouts
 * through didTurn, and enter chooses the recording's layout. After either, and after each change
 * of the shared desktop, limitResolution sends an event that sets or clears the limit.
 */
#include "components/pages/OndemandSuiteMode.h"

#include "components/areas/OndemandSwitchableComponent.h"
#include "components/pages/LayoutPlayModeManager.h"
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
    _views->didTurn = {this, [this](int layout) {
                           // The limit goes by the layout manager's current layout, not by the one
                           // handed in here.
                           limitResolution();
                           whereabouts.turnTo(layout);
                       }};
    fillWith(_views);
    videoStatusManager->addEventListener(Recorded::DID_UPDATE_SHARING_STREAM, {this, [this] {
                                                                                   // The views are arranged first, so that the limit is
                                                                                   // worked out from the layout they end up in.
                                                                                   _views->arrange();
                                                                                   limitResolution();
                                                                               }});
    // A speaker's coming or going moves a seat but not the layout, so the limit stays as it is.
    videoStatusManager->addEventListener(Recorded::DID_UPDATE_SPEAKER_STREAM,
                                         {this, [this] { _views->moveSpeaker(); }});
}

void OndemandSuiteMode::enter(int playerLayout, bool /*isProtected*/)
{
    const bool isKnown =
        playerLayout == Layouts::MAX_VIDEO_LAYOUT || playerLayout == Layouts::MAX_WB_AND_SHARING_LAYOUT;
    // Layouts that belong to phones, such as MAX_CHAT_LAYOUT, have no place on tablets and become
    // the default.
    whereabouts.choose(isKnown ? playerLayout : Layouts::DEFAULT_LAYOUT);
    showWhereabouts();
    // It has to follow showWhereabouts, or the limit would be taken from the layout before this
    // one.
    limitResolution();
}

void OndemandSuiteMode::showLayout(int layout)
{
    _views->show(layout);
}

void OndemandSuiteMode::limitResolution()
{
    using Limit = ResolutionLimitEvent;
    // Only the video layout lifts the limit. The default and the board's layout both get the one
    // for small videos from OndemandDefine.
    if (Layouts::getInstance()->currentLayout() == Layouts::MAX_VIDEO_LAYOUT)
        dispatchEvent(make<Limit>(Limit::CLEAR));
    else
        dispatchEvent(make<Limit>(Limit::CHANGE, OndemandDefine::getInstance()->videoSmallLayoutLimitResolution()));
}

}  // namespace aulivo
