#include "components/video/LiveMovieSeatComponent.h"

#include "business/video/LiveMovieControlModel.h"
#include "business/video/LiveMovieVideoComponentModel.h"
#include "components/layout/MobileVideoPlayModeManager.h"
#include "components/video/FinishedMovieContainer.h"
#include "components/video/VideoHideSpinner.h"

namespace aulivo {

void LiveMovieSeatComponent::initialize()
{
    LiveUserSeatComponent::initialize();
    setBackgroundColors({0x000000});  // the board must not show through
    setBackgroundVisible(true);
    _finished = make<FinishedMovieContainer>();
    addChild(_finished);
    addChild(spinner);

    const auto movie = LiveMovieControlModel::getInstance()->currentMovieData();
    const bool isThere = movie && !movie->isNeutral();
    setVisible(isThere);
    spinner->setVisible(isThere && !movie->isFinish());
    std::static_pointer_cast<LiveMovieVideoComponentModel>(model)->init();
}

std::shared_ptr<VideoComponentModel> LiveMovieSeatComponent::createModel() const
{
    return LiveMovieVideoComponentModel::getInstance();
}

void LiveMovieSeatComponent::modelAddEventListener()
{
    LiveUserSeatComponent::modelAddEventListener();
    using Movie = LiveMovieStatusEvent;
    const auto movie = LiveMovieControlModel::getInstance();
    movie->addEventListener(Movie::DID_START_MOVIE, {this, &LiveMovieSeatComponent::didStartMovie});
    movie->addEventListener(Movie::DID_PAUSE_MOVIE, {this, &LiveMovieSeatComponent::didPauseMovie});
    movie->addEventListener(Movie::DID_TERMINATE_MOVIE, {this, &LiveMovieSeatComponent::didTerminateMovie});
    model->addEventListener(VideoComponentModelEvent::DID_PLAY_COMPLETE,
                            {this, &LiveMovieSeatComponent::didPlayComplete});
}

// The movie

void LiveMovieSeatComponent::didStartMovie()
{
    setVisible(true);
    spinner->setVisible(!isShowVideoMutePanel());
    _finished->setVisible(false);
}

void LiveMovieSeatComponent::didPauseMovie()
{
    _finished->setVisible(false);
}

void LiveMovieSeatComponent::didTerminateMovie()
{
    setVisible(false);
    spinner->setVisible(false);
    _finished->setVisible(false);
}

void LiveMovieSeatComponent::didPlayComplete()
{
    spinner->setVisible(false);
    _finished->setVisible(true);
}

// What is seen

bool LiveMovieSeatComponent::enableShowVideo() const
{
    return isVisible() && MobileVideoPlayModeManager::getInstance()->staticReceiveMovieVideo();
}

void LiveMovieSeatComponent::startLoadingStatus()
{
    if (MobileVideoPlayModeManager::getInstance()->staticReceiveMovieVideo())
        LiveUserSeatComponent::startLoadingStatus();
    else
        finishLoadingStatus();
}

/// It is covered until the stream has begun anew.
void LiveMovieSeatComponent::didReceiveVideoHandler()
{
    spinner->setVisible(true);
}

void LiveMovieSeatComponent::layout()
{
    LiveUserSeatComponent::layout();
    if (_finished)
        _finished->setSize(width(), height());
}

}  // namespace aulivo
