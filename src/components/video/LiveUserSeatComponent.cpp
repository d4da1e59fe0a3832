/*
 * Covers the picture with a spinner while a stream on air fills its buffer. startLoadingStatus()
 * chooses how long. When _loadingDelayTimer runs out, coverWhileAwaited() takes the spinner away
 * or prolongs it by 100 ms at a time. _delayWatch finds a picture that runs dry later on.
 */
#include "components/video/LiveUserSeatComponent.h"

#include "components/video/VideoHideSpinner.h"
#include "foundation/LiveCore.h"
#include "foundation/LiveRoomDataManager.h"
#include "net/video/LiveStreamManager.h"

namespace aulivo {

void LiveUserSeatComponent::initialize()
{
    UserSeatComponent::initialize();
    spinner = make<VideoHideSpinner>();
    spinner->setVisible(false);
    addChildAt(spinner, childIndex(video.get()) + 1);  // messages and signs lie above it
    _loadingDelayTimer->addEventListener(Timer::timer, {this, &LiveUserSeatComponent::coverWhileAwaited});
    // While the spinner is up the timer is in charge. A look from here could take the cover away
    // before its time has passed.
    _delayWatch->addEventListener(Timer::timer, {this, [this] {
                                                     if (!spinner->isVisible())
                                                         coverWhileAwaited();
                                                 }});
    _delayWatch->start();
    LiveRoomDataManager::getInstance()->addEventListener(LiveRoomDataPropertyChangeEvent::DID_CHANGE_PUBLISHING,
                                                         {this, &LiveUserSeatComponent::didChangePublishingHandler});
    // The model may have a stream before the seat listens to it, so its start is made up for here.
    if (model->ns())
        startLoadingStatus();
    _isReceivingPicture = model->ns() && model->receiveVideo();
}

void LiveUserSeatComponent::modelAddEventListener()
{
    UserSeatComponent::modelAddEventListener();
    using Told = VideoComponentModelEvent;
    model->addEventListener(Told::DID_USE_READY_STREAM, {this, [this] { _isExclusionLoadingClip = true; }});
    model->addEventListener({Told::DID_UPDATE_NET_STREAM, Told::DID_UNRECEIVE_VIDEO},
                            {this, [this] { _isReceivingPicture = false; }});
}

void LiveUserSeatComponent::destroy()
{
    // Both timers lead to coverWhileAwaited(), which reads the model. They must stand still before
    // the base lets go of it.
    _loadingDelayTimer->stop();
    _delayWatch->stop();
    UserSeatComponent::destroy();
}

void LiveUserSeatComponent::layout()
{
    UserSeatComponent::layout();
    // The base's initialize() already lays out through update(), before the spinner is made.
    if (spinner)
        spinner->setSize(width(), height());
}

// On air and off

bool LiveUserSeatComponent::isOnAir()
{
    return LiveRoomDataManager::getInstance()->publishing();
}

void LiveUserSeatComponent::didChangePublishingHandler()
{
    if (isOnAir())
        startLoadingStatus();
    else
        finishLoadingStatus();
    update();
}

bool LiveUserSeatComponent::enableShowVideo() const
{
    return isOnAir() && UserSeatComponent::enableShowVideo() && !UserSeatComponent::isShowVideoDisablePanel();
}

bool LiveUserSeatComponent::isShowVideoDisablePanel() const
{
    return isOnAir() && UserSeatComponent::isShowVideoDisablePanel();
}

bool LiveUserSeatComponent::isShowVideoMutePanel() const
{
    return isOnAir() && UserSeatComponent::isShowVideoMutePanel();
}

// The picture on its way

int LiveUserSeatComponent::loadingDuration() const
{
    const double seconds =
        showsPerson() ? LiveStreamManager::liveAdjustedBufferTime() : LiveStreamManager::liveBufferTime();
    // A buffer time of 1.5 seconds gives 1500.
    return static_cast<int>(seconds * 1000);
}

void LiveUserSeatComponent::startLoadingStatus()
{
    // Read and reset in one step: the flag spares one stream its fixed cover, and the next gets it
    // again.
    const bool isReady = std::exchange(_isExclusionLoadingClip, false);
    if (isOnAir() && !isReady)
        coverFor(loadingDuration());
    else
        coverWhileAwaited();
}

void LiveUserSeatComponent::coverFor(int ms)
{
    spinner->setVisible(true);
    _loadingDelayTimer->setDelay(ms);
    // The latest call decides: the rest of a cover that still runs is dropped.
    _loadingDelayTimer->restart();
}

void LiveUserSeatComponent::finishLoadingStatus()
{
    // The timer is left running. If it still fires, coverWhileAwaited() looks at the state afresh.
    spinner->setVisible(false);
}

void LiveUserSeatComponent::coverWhileAwaited()
{
    constexpr int untilNextLookMs = 100;
    if (!isOnAir() || !model->isUserAwaited())
        return finishLoadingStatus();
    coverFor(untilNextLookMs);
}

void LiveUserSeatComponent::willPlayStreamHandler()
{
    if (!enableShowVideo())
        video->clear();
}

void LiveUserSeatComponent::didPlayStreamHandler()
{
    startLoadingStatus();
    UserSeatComponent::didPlayStreamHandler();
}

/// The model also says so when nothing has changed: then there is a picture already.
void LiveUserSeatComponent::didReceiveVideoHandler()
{
    // The first call after a stream change or a stop of video finds false and covers the picture.
    // Further calls find true and only update.
    if (!std::exchange(_isReceivingPicture, true))
        startLoadingStatus();
    UserSeatComponent::didReceiveVideoHandler();
}

void LiveUserSeatComponent::didErrorPlayStreamHandler()
{
    LiveCore::getInstance()->startRefreshStreams();
}

}  // namespace aulivo
