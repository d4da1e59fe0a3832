/*
 * Ties the seat to the one model of the shared desktop and sends clones of its four stream events
 * on from the seat, so that listeners need not know the model.
 */
#include "components/video/LiveSharingSeatComponent.h"

#include "business/sharing/LiveDesktopSharingVideoComponentModel.h"
#include "components/video/MobileVideoPlayModeManager.h"

namespace aulivo {

std::shared_ptr<VideoComponentModel> LiveSharingSeatComponent::createModel() const
{
    return LiveDesktopSharingVideoComponentModel::getInstance();
}

void LiveSharingSeatComponent::modelAddEventListener()
{
    LiveUserSeatComponent::modelAddEventListener();
    using Told = VideoComponentModelEvent;
    model->addEventListener(
        {Told::WILL_PLAY_STREAM, Told::DID_PLAY_STREAM, Told::WILL_STOP_STREAM, Told::DID_STOP_STREAM},
        {this, [this](Event& event) { dispatchEvent(event.clone()); }});
}

bool LiveSharingSeatComponent::enableShowVideo() const
{
    // Neither isOnAir() nor userData() is asked here. setVisible(true) runs update(), so the
    // answer is renewed when the seat appears.
    return isVisible() && MobileVideoPlayModeManager::getInstance()->staticReceiveSharingVideo();
}

}  // namespace aulivo
