#include "ondemand/video/OndemandVideoAvatarComponentModel.h"

#include "data/recording/OndemandVideoAvatarEventData.h"
#include "ondemand/loading/OndemandData.h"
#include "ondemand/timeline/OndemandTimelineManager.h"

namespace aulivo {

using Self = OndemandVideoAvatarComponentModel;

void OndemandVideoAvatarComponentModel::initialize()
{
    using Clock = OndemandTimelineManagerEvent;
    VideoAvatarComponentModel::initialize();
    _clock = OndemandTimelineManager::getInstance();
    _clock->addEventListener({Clock::DID_CHANGE_TIMELINE, Clock::DID_SEEK_NEXT_TIMELINE}, {this, &Self::advance});
    _clock->addEventListener({Clock::DID_CHANGE_SCENE, Clock::DID_SEEK_PREV_TIMELINE}, {this, &Self::beginAnew});
    replay(_clock->currentTime(), _clock->currentScene());
}

void OndemandVideoAvatarComponentModel::destroy()
{
    _clock->removeEventListenersOf(this);
    forget();
    VideoAvatarComponentModel::destroy();
}

void OndemandVideoAvatarComponentModel::advance(OndemandTimelineManagerEvent& event)
{
    replay(event.time(), event.scene());
}

void OndemandVideoAvatarComponentModel::beginAnew(OndemandTimelineManagerEvent& event)
{
    _nextEvent = 0;
    advance(event);
}

void OndemandVideoAvatarComponentModel::replay(int timeMs, int scene)
{
    const auto recording = OndemandData::getInstance();
    if (!recording->videoData)
        return;
    const auto& events = recording->videoData->of(scene);
    for (; _nextEvent < events.size() && events[_nextEvent]->eventTime() <= timeMs; ++_nextEvent) {
        if (const auto avatar = std::dynamic_pointer_cast<OndemandVideoAvatarEventData>(events[_nextEvent]))
            setPresenterAvatarData(avatar->data);
    }
}

}  // namespace aulivo
