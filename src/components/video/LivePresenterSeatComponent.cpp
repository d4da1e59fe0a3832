/*
 * Shows the presenter's stream and bridges the moments in which its picture changes. A new user
 * restarts _showsFormer, whose ticks call wipeFormerPicture() until it is known whether the new
 * stream may bring pictures. Sharing and movie events call update(), and isReplaced() turns the
 * video off while something else takes its place. Switches of bitrate and reconverting can put up
 * a sign of loading.
 */
#include "components/video/LivePresenterSeatComponent.h"

#include "app/Text.h"
#include "business/sharing/LiveDesktopSharingStatusDataManager.h"
#include "business/video/LiveMovieControlModel.h"
#include "business/video/LivePresenterVideoComponentModel.h"
#include "business/video/LiveVideoAvatarComponentModel.h"
#include "components/video/VideoAvatarContainer.h"
#include "components/video/VideoHideSpinner.h"
#include "foundation/LiveRoomDataManager.h"
#include "net/video/DynamicStreamEvent.h"
#include "net/video/LiveStreamManager.h"
#include "runtime/media/streams/PlayStream.h"

namespace aulivo {

void LivePresenterSeatComponent::initialize()
{
    LiveUserSeatComponent::initialize();
    _showsFormer->addEventListener(Timer::timer, {this, &LivePresenterSeatComponent::wipeFormerPicture});
}

void LivePresenterSeatComponent::destroy()
{
    // Stopped before the base is torn down, so that no tick reaches the video afterwards.
    _showsFormer->stop();
    LiveUserSeatComponent::destroy();
}

std::shared_ptr<VideoComponentModel> LivePresenterSeatComponent::createModel() const
{
    return make<LivePresenterVideoComponentModel>();
}

std::shared_ptr<QZContainer> LivePresenterSeatComponent::createVideoDisablePanel() const
{
    return make<VideoAvatarContainer>(LiveVideoAvatarComponentModel::getInstance());
}

void LivePresenterSeatComponent::modelAddEventListener()
{
    LiveUserSeatComponent::modelAddEventListener();
    using Movie = LiveMovieStatusEvent;
    model->addEventListener({DynamicStreamEvent::DID_SWITCH_DOWN, DynamicStreamEvent::DID_SWITCH_UP},
                            {this, &LivePresenterSeatComponent::didSwitchBitrate});
    LiveDesktopSharingStatusDataManager::getInstance()->addEventListener(
        DesktopSharingClientDataManagerEvent::DID_UPDATE_DESKTOP_SHARING_STATUS_DATA,
        {this, &LivePresenterSeatComponent::update});
    // The finished status alone does not call update() here; of a movie's end, only the
    // termination does.
    LiveMovieControlModel::getInstance()->addEventListener(
        {Movie::DID_START_MOVIE, Movie::DID_PAUSE_MOVIE, Movie::DID_TERMINATE_MOVIE},
        {this, &LivePresenterSeatComponent::update});
    LiveRoomDataManager::getInstance()->addEventListener(
        LiveRoomDataPropertyChangeEvent::DID_CHANGE_RECONVERTING_PRESENTER_VIDEO,
        {this, &LivePresenterSeatComponent::didChangeReconverting});
}

/// The last picture of the one before stays until the next one's comes.
void LivePresenterSeatComponent::didUpdateUserDataHandler()
{
    followUser();
    update();
    // Starts the wait anew for each user, so time spent on the one before does not count.
    _showsFormer->restart();
}

/// None comes of people without a camera. Of others, the first may take a moment.
void LivePresenterSeatComponent::wipeFormerPicture()
{
    const auto stream = model->ns();
    // Nothing is known yet, so the timer is left running and a later tick looks again.
    if (!stream || stream->state() == PlayStream::State::Asked)
        return;
    _showsFormer->stop();
    // The former picture may stay, since one of the new stream can still replace it.
    if (stream->mayHavePictures())
        return;
    video->clear();
    video->attachNetStream(stream);  // a camera may be put in later
}

// What is seen

bool LivePresenterSeatComponent::isReplaced() const
{
    // The cast holds because createModel() makes this type.
    return static_cast<const LivePresenterVideoComponentModel&>(*model).isReplaced();
}

bool LivePresenterSeatComponent::enableShowVideo() const
{
    return LiveUserSeatComponent::enableShowVideo() && !isReplaced();
}

QString LivePresenterSeatComponent::terminatedVideoAnnounce() const
{
    // Being off air goes first: a presenter who is both off air and replaced gets this text, not
    // the one about sharing. If neither holds, the result is empty.
    if (!isOnAir())
        return "REMOTE_USER_VIDEO_UNPUBLISH"_text;
    if (isReplaced())
        return "REMOTE_USER_VIDEO_TERMINATE_PLAY_FOR_SHARING"_text;
    return {};
}

// The picture on its way

/// What is held of the former bitrate is played on.
void LivePresenterSeatComponent::didSwitchBitrate()
{
    // With a reserve there are pictures to bridge the switch, so no loading is shown.
    if (!LiveStreamManager::hasReserve())
        startLoadingStatus();
}

void LivePresenterSeatComponent::didChangeReconverting(LiveRoomDataPropertyChangeEvent& event)
{
    // The start of reconverting shows the spinner at once. Its end does not simply hide it, but
    // leaves that to coverWhileAwaited().
    if (event.newValue().truth())
        spinner->setVisible(true);
    else
        coverWhileAwaited();
}

}  // namespace aulivo
