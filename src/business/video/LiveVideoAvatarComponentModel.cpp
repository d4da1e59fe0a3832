/*
 * Takes the presenter's avatar from remote events and hands it to the base model, which ignores
 * none or one equal to the present.
 */
#include "business/video/LiveVideoAvatarComponentModel.h"

#include "foundation/messages/LiveRemoteEventDispatcher.h"

namespace aulivo {

void LiveVideoAvatarComponentModel::initialize()
{
    VideoAvatarComponentModel::initialize();
    LiveRemoteEventDispatcher::getInstance()->addEventListener(
        RemoteEvent::UPDATE_PRESENTER_AVATAR_DATA,
        {this, [this](RemoteEvent& event) { setPresenterAvatarData(event.record<VideoAvatarData>()); }});
}

}  // namespace aulivo
