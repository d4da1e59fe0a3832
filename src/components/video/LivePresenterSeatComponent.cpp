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
    model->addEventListener(VideoComponentModelEvent::DID_UPDATE_NET_STREAM, {this, [this] { _drynessWatch->stop(); }});
    _drynessWatch->addEventListener(Timer::timer, {this, &LivePresenterSeatComponent::coverWhileDry});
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

bool LivePresenterSeatComponent::isReplaced() const
{
    return static_cast<const LivePresenterVideoComponentModel&>(*model).isReplaced();
}

bool LivePresenterSeatComponent::enableShowVideo() const
{
    return LiveUserSeatComponent::enableShowVideo() && !isReplaced();
}

QString LivePresenterSeatComponent::terminatedVideoAnnounce() const
{
    if (!isOnAir())
        return "REMOTE_USER_VIDEO_UNPUBLISH"_text;
    if (isReplaced())
        return "REMOTE_USER_VIDEO_TERMINATE_PLAY_FOR_SHARING"_text;
    return {};
}

// Where bitrates change

void LivePresenterSeatComponent::didSwitchBitrate()
{
    const auto stream = model->ns();
    if (!stream || !LiveStreamManager::hasReserve(*stream))
        return startLoadingStatus();
    _drynessWatch->start();
}

/// What is held of the former bitrate is played on. It may run out before the next one comes, and so may that later, on
/// a line that has been too slow before.
void LivePresenterSeatComponent::coverWhileDry()
{
    constexpr int untilNextLookMs = 250;  // it may be late
    const auto stream = model->ns();
    if (stream->isAwaited() && !stream->isRunning())
        coverFor(untilNextLookMs);
}

void LivePresenterSeatComponent::didChangeReconverting(LiveRoomDataPropertyChangeEvent& event)
{
    spinner->setVisible(event.newValue().truth());
}

}  // namespace aulivo
