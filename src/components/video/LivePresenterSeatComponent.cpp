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

namespace aulivo {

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
                            {this, [this] { startLoadingStatus(); }});
    model->addEventListener(VideoComponentModelEvent::DID_USE_READY_STREAM,
                            {this, [this] { _isExclusionLoadingClip = true; }});
    LiveDesktopSharingStatusDataManager::getInstance()->addEventListener(
        DesktopSharingClientDataManagerEvent::DID_UPDATE_DESKTOP_SHARING_STATUS_DATA,
        {this, &LivePresenterSeatComponent::update});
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
}

// What is seen

bool LivePresenterSeatComponent::isCoveredByDesktop()
{
    const auto desktop = LiveDesktopSharingStatusDataManager::getInstance();
    return desktop->activation() && !desktop->useAsMultiCamera();
}

bool LivePresenterSeatComponent::isCoveredByMovie()
{
    const auto movie = LiveMovieControlModel::getInstance()->currentMovieData();
    return movie && !movie->isNeutral() && !movie->isPause() && !movie->withPresenterVideo;
}

bool LivePresenterSeatComponent::enableShowVideo() const
{
    return LiveUserSeatComponent::enableShowVideo() && !isCoveredByDesktop() && !isCoveredByMovie();
}

QString LivePresenterSeatComponent::terminatedVideoAnnounce() const
{
    if (!isOnAir())
        return Text::REMOTE_USER_VIDEO_UNPUBLISH;
    if (isCoveredByDesktop() || isCoveredByMovie())
        return Text::REMOTE_USER_VIDEO_TERMINATE_PLAY_FOR_SHARING;
    return {};
}

// The picture on its way

int LivePresenterSeatComponent::loadingDuration() const
{
    return static_cast<int>(LiveStreamManager::liveAdjustedBufferTime() * 1000);
}

void LivePresenterSeatComponent::startLoadingStatus()
{
    if (std::exchange(_isExclusionLoadingClip, false))
        finishLoadingStatus();
    else
        LiveUserSeatComponent::startLoadingStatus();
}

void LivePresenterSeatComponent::didChangeReconverting(LiveRoomDataPropertyChangeEvent& event)
{
    spinner->setVisible(event.newValue().truth());
}

}  // namespace aulivo
