/*
 * Switches the speaker's seat between a received stream and the own camera. The user list's events
 * begin and end the own turn, and _isSpeakingMyself holds whether it lasts. Both showOwnCamera()
 * and enableShowVideo() go by that flag.
 */
#include "components/video/LiveSpeakerSeatComponent.h"

#include "app/Text.h"
#include "business/video/LiveSpeakerVideoComponentModel.h"
#include "foundation/users/MyUserData.h"
#include "foundation/users/UserList.h"
#include "media/LocalCamera.h"
#include "ui/QZNotify.h"

namespace aulivo {

void LiveSpeakerSeatComponent::initialize()
{
    LiveUserSeatComponent::initialize();
    const auto users = UserList::getInstance();
    users->addEventListener(UserListEvent::DID_ADD_SPEAKER, {this, &LiveSpeakerSeatComponent::didAddSpeaker});
    users->addEventListener(UserListEvent::DID_REMOVE_SPEAKER, {this, [this] { endOwnTurn(true); }});
    users->addEventListener(UserListEvent::WILL_REMOVE_ALL_BY_DISCONNECT, {this, [this] { endOwnTurn(false); }});
    // Who had none may put one in on air
    LocalCamera::getInstance()->addEventListener(LocalCameraEvent::CHANGE,
                                                 {this, &LiveSpeakerSeatComponent::showOwnCamera});
}

std::shared_ptr<VideoComponentModel> LiveSpeakerSeatComponent::createModel() const
{
    return make<LiveSpeakerVideoComponentModel>();
}

/// The own camera is not received: no switch for what comes in concerns it.
bool LiveSpeakerSeatComponent::enableShowVideo() const
{
    if (!_isSpeakingMyself)
        return LiveUserSeatComponent::enableShowVideo();
    // With the camera off by the user's modes the figure is shown instead, so the picture must
    // stay away.
    return isOnAir() && userData() && !isShowVideoDisablePanel();
}

// The own turn

void LiveSpeakerSeatComponent::didAddSpeaker(UserListEvent& event)
{
    _isSpeakingMyself = event.value()->pid == MyUserData::getInstance()->pid;
    showOwnCamera();
    // Comes after the flag is set, since update() asks enableShowVideo(), which reads it.
    update();
}

void LiveSpeakerSeatComponent::showOwnCamera()
{
    // The camera may change while another speaks or nobody does, and must not get into the seat
    // then.
    if (_isSpeakingMyself)
        video->attachCamera(LocalCamera::getInstance()->camera());
}

void LiveSpeakerSeatComponent::endOwnTurn(bool tells)
{
    // The exchange lets a turn end once. A disconnect after a removal finds false and returns, and
    // so does the removal of another speaker.
    if (!std::exchange(_isSpeakingMyself, false))
        return;
    video->attachCamera(nullptr);
    video->clear();
    if (tells)
        QZNotify::notify("NOTICE_FINISH_AUDIENCE_REMARK"_text);
}

}  // namespace aulivo
