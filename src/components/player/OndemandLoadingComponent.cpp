/*
 * Connects the veil to the clock and the video data. Announced moves show it for a moment, while a
 * finished seek, a start or a pause sets the loading state from what the clock says.
 */
#include "components/player/OndemandLoadingComponent.h"

#include "ondemand/timeline/OndemandTimelineManager.h"
#include "ondemand/video/OndemandVideoDataManager.h"

namespace aulivo {

void OndemandLoadingComponent::initialize()
{
    using Clock = OndemandTimelineManagerEvent;
    using Recorded = OndemandVideoDataManagerEvent;
    LoadingOverlay::initialize();
    const auto clock = OndemandTimelineManager::getInstance();
    const auto moves = [this] { showForAMoment(); };
    clock->addEventListener({Clock::WILL_CHANGE_SCENE, Clock::WILL_SEEK_TIMELINE}, {this, moves});
    OndemandVideoDataManager::getInstance()->addEventListener(Recorded::WILL_SEEK_STREAM, {this, moves});
    // The clock is asked anew each time, so a pause without waiting ends the loading state and
    // does not begin it.
    clock->addEventListener(
        {Clock::DID_SEEK_PREV_TIMELINE, Clock::DID_START_TIMELINE, Clock::DID_PAUSE_TIMELINE},
        {this, [this] { changeLogingStatus(OndemandTimelineManager::getInstance()->isWaiting()); }});
}

}  // namespace aulivo
