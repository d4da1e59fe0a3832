/*
 * Runs the movie's seat from two sources: the control model's status decides whether the seat is
 * visible, and the video model's DID_PLAY_COMPLETE raises the cover for the end. followMovie()
 * brings seat, spinner and cover in line with the status, once at the start and again at each
 * status event it listens to.
 */
#include "components/video/LiveMovieSeatComponent.h"

#include "business/video/LiveMovieControlModel.h"
#include "business/video/LiveMovieVideoComponentModel.h"
#include "components/video/FinishedMovieContainer.h"
#include "components/video/MobileVideoPlayModeManager.h"
#include "components/video/VideoHideSpinner.h"

namespace aulivo {

void LiveMovieSeatComponent::initialize()
{
    LiveUserSeatComponent::initialize();
    setBackground(0x000000);  // the board must not show through
    _finished = make<FinishedMovieContainer>();
    addChild(_finished);
    // Added after the cover, so that the spinner lies above it.
    addChild(spinner);

    // Takes up the status already reached, as the events tell only of later changes.
    followMovie();
    // The cast holds because createModel() returns this very type.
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
    LiveMovieControlModel::getInstance()->addEventListener(
        {Movie::DID_START_MOVIE, Movie::DID_PAUSE_MOVIE, Movie::DID_FINISH_MOVIE, Movie::DID_TERMINATE_MOVIE},
        {this, &LiveMovieSeatComponent::followMovie});
    model->addEventListener(VideoComponentModelEvent::DID_PLAY_COMPLETE,
                            {this, &LiveMovieSeatComponent::didPlayComplete});
}

// The movie

void LiveMovieSeatComponent::followMovie()
{
    const int status = LiveMovieControlModel::getInstance()->status();
    const bool isThere = status != MoviePlayData::NEUTRAL;
    const bool isOver = status == MoviePlayData::FINISHED;
    setVisible(isThere);
    // A paused movie counts as running here. The spinner stays away once the movie is over or
    // while the mute panel is shown.
    spinner->setVisible(isThere && !isOver && !isShowVideoMutePanel());
    if (!isOver)  // else the stream has yet to come to its end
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
    // Visibility comes from followMovie(), so without a movie no video is enabled.
    return isVisible() && MobileVideoPlayModeManager::getInstance()->staticReceiveMovieVideo();
}

void LiveMovieSeatComponent::startLoadingStatus()
{
    // If movie video is not received, no picture would come to end the loading, so it is finished
    // at once.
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
    // The base may be laid out before initialize() has made the cover.
    if (_finished)
        _finished->setSize(width(), height());
}

}  // namespace aulivo
