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
    const auto streams = OndemandVideoDataManager::getInstance();
    const auto begin = [this] {
        changeLogingStatus(true);
        stayForAMoment();
    };
    const auto end = [this] { changeLogingStatus(false); };
    clock->addEventListener({Clock::WILL_CHANGE_SCENE, Clock::WILL_SEEK_TIMELINE}, {this, begin});
    clock->addEventListener(Clock::DID_START_TIMELINE, {this, end});
    streams->addEventListener(Recorded::WILL_SEEK_STREAM, {this, begin});
    streams->addEventListener(Recorded::DID_SEEK_STREAM, {this, end});
}

void OndemandLoadingComponent::destroy()
{
    OndemandTimelineManager::getInstance()->removeEventListenersOf(this);
    OndemandVideoDataManager::getInstance()->removeEventListenersOf(this);
    LoadingOverlay::destroy();
}

}  // namespace aulivo
