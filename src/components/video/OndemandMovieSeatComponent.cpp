/*
 * Shows the movie of a recording while one runs, and a panel over it once it has played to its
 * end. The seat starts hidden, and the model's events for the movie's start and end show and hide
 * it. Through isVisible() they also decide whether there is a picture.
 */
#include "components/video/OndemandMovieSeatComponent.h"

#include "components/video/FinishedMovieContainer.h"
#include "components/video/MobileVideoPlayModeManager.h"
#include "ondemand/timeline/OndemandTimelineManager.h"
#include "ondemand/video/OndemandMovieVideoComponentModel.h"
#include "ondemand/video/OndemandMovieVideoComponentModelEvent.h"

namespace aulivo {

void OndemandMovieSeatComponent::initialize()
{
    OndemandUserSeatComponent::initialize();
    setBackground(0x000000);  // the board must not show through
    // Added after the base has built its layers, so it lies above them.
    _finished = make<FinishedMovieContainer>();
    addChild(_finished);
    setVisible(false);
}

std::shared_ptr<VideoComponentModel> OndemandMovieSeatComponent::createModel() const
{
    return make<OndemandMovieVideoComponentModel>();
}

void OndemandMovieSeatComponent::modelAddEventListener()
{
    using Movie = OndemandMovieVideoComponentModelEvent;
    OndemandUserSeatComponent::modelAddEventListener();
    model->addEventListener({Movie::DID_START_MOVIE, Movie::DID_TERMINATE_MOVIE},
                            {this, [this](Event& event) {
                                 // The panel goes on both events, so that the next movie doesn't
                                 // begin beneath the end of the last.
                                 _finished->setVisible(false);
                                 setVisible(event.type() == Movie::DID_START_MOVIE);
                             }});
    model->addEventListener(VideoComponentModelEvent::DID_PLAY_COMPLETE,
                            {this, [this] { _finished->setVisible(true); }});
    // A seek beyond the movie's end tells so afterwards
    const auto playsAgain = [this] { _finished->setVisible(false); };
    OndemandTimelineManager::getInstance()->addEventListener(OndemandTimelineManagerEvent::WILL_SEEK_TIMELINE,
                                                             {this, playsAgain});
}

bool OndemandMovieSeatComponent::enableShowVideo() const
{
    // No userData() is needed, unlike in the base. setVisible(true) asks this again through
    // update().
    return isVisible() && MobileVideoPlayModeManager::getInstance()->staticReceiveMovieVideo();
}

void OndemandMovieSeatComponent::layout()
{
    OndemandUserSeatComponent::layout();
    // The base lays out during its own initialize(), when the panel is not there yet.
    if (_finished)
        _finished->setSize(width(), height());
}

}  // namespace aulivo
