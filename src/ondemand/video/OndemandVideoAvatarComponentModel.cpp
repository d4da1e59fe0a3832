/*
 * Replays the avatar records of a recording into the base model as the clock moves. Both listeners
 * end in replay, which takes the records due by the clock's time from _events and passes on those
 * that hold an avatar. A jump back or a change of scene resets that cursor first, so that records
 * already taken come again.
 */
#include "ondemand/video/OndemandVideoAvatarComponentModel.h"

#include "data/recording/OndemandVideoAvatarEventData.h"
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
    if (_clock->isPlaying())  // else nobody knows yet which scene will be the first
        replay(_clock->currentTime(), _clock->currentScene());
}

void OndemandVideoAvatarComponentModel::destroy()
{
    forget();
    VideoAvatarComponentModel::destroy();
}

void OndemandVideoAvatarComponentModel::advance(OndemandTimelineManagerEvent& event)
{
    replay(event.time(), event.scene());
}

void OndemandVideoAvatarComponentModel::beginAnew(OndemandTimelineManagerEvent& event)
{
    _events.beginAnew();
    advance(event);
}

void OndemandVideoAvatarComponentModel::replay(int timeMs, int scene)
{
    const auto recording = OndemandData::getInstance();
    if (!recording->videoData)
        return;
    // Records of other kinds share the list and are taken and dropped here. After a jump forward
    // several avatars can be due in one call.
    while (const auto event = _events.take(*recording->videoData, scene, timeMs)) {
        if (const auto avatar = std::dynamic_pointer_cast<OndemandVideoAvatarEventData>(event))
            setPresenterAvatarData(avatar->data);
    }
}

}  // namespace aulivo
