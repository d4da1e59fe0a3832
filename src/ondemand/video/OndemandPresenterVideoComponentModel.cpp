/*
 * Plays the recorded presenter and decides when picture and sound are received. A stream update
 * sets the user at once but opens the stream only when a short timer runs out. Changes to the
 * movie or the shared desktop lead to a new decision on audio and video, and are then passed on to
 * this model's own listeners.
 */
#include "ondemand/video/OndemandPresenterVideoComponentModel.h"

#include "business/video/VideoPlayModeManager.h"
#include "data/recording/OndemandRecDataConfiguration.h"
#include "runtime/rtmp/StatusEvent.h"

namespace aulivo {

using Self = OndemandPresenterVideoComponentModel;
using Recorded = OndemandVideoDataManagerEvent;

OndemandPresenterVideoComponentModel::OndemandPresenterVideoComponentModel()
    : OndemandAdaptiveVideoComponentModel(OndemandRecDataConfiguration::presenterStreamDatas())
{
}

void OndemandPresenterVideoComponentModel::initialize()
{
    OndemandAdaptiveVideoComponentModel::initialize();
    const auto& manager = statusManager();
    manager->addEventListener(Recorded::DID_UPDATE_PRESENTER_STREAM, {this, &Self::didUpdateStream});
    manager->addEventListener(Recorded::DID_SEEK_PRESENTER_STREAM, {this, &Self::didSeekStream});
    manager->addEventListener(Recorded::DID_UPDATE_PRESENTER_UID, {this, &Self::didUpdateUid});
    // Each of these can change the answer of isMovieWithoutPresenterVideo() or isReplaced(), on
    // which audio and video depend.
    manager->addEventListener({Recorded::DID_UPDATE_SHARING_STREAM, Recorded::DID_UPDATE_MOVIE_STREAM,
                               Recorded::DID_PAUSE_MOVIE_STREAM, Recorded::DID_SEEK_MOVIE_STREAM},
                              {this, &Self::changeAutoReceiveStream});
    // Calls the base class by name: the override in this class would only restart the timer, and
    // the stream would never be opened.
    _opening->addEventListener(Timer::timer,
                               {this, [this] { OndemandAdaptiveVideoComponentModel::didUpdateStream(); }});
    VideoPlayModeManager::setPresenterVideoModel(share(this));
}

void OndemandPresenterVideoComponentModel::destroy()
{
    // A timer still running would open a stream on a model that has already been destroyed.
    _opening->stop();
    OndemandAdaptiveVideoComponentModel::destroy();
}

double OndemandPresenterVideoComponentModel::getCurrentNetStreamTime(int clockTimeMs) const
{
    return statusManager()->getSeekPresenterSec(clockTimeMs);
}

// The stream

void OndemandPresenterVideoComponentModel::didUpdateStream()
{
    setUserData(statusManager()->presenterUserData());
    // Each update starts the wait afresh: of three in quick succession, the first two are dropped
    // and the third opens the stream.
    _opening->restart();
}

void OndemandPresenterVideoComponentModel::netStatusHandler(StatusEvent& event)
{
    if (event.code() == u"NetStream.Play.Start")
        statusManager()->didCompletePlayPresenterStream();
    OndemandAdaptiveVideoComponentModel::netStatusHandler(event);
}

// What takes the presenter's place

bool OndemandPresenterVideoComponentModel::isMovieWithoutPresenterVideo() const
{
    const auto& movie = statusManager()->movieData();
    // A paused movie doesn't count, so the presenter returns while it is paused and goes again
    // when it plays on.
    return movie && !movie->withPresenterVideo && !movie->isPause();
}

bool OndemandPresenterVideoComponentModel::isReplaced() const
{
    const auto& sharing = statusManager()->sharingData();
    // A desktop used as a multi-camera picture leaves the presenter in place.
    return isMovieWithoutPresenterVideo() || (sharing && !sharing->useAsMultiCamera);
}

void OndemandPresenterVideoComponentModel::applyReceiveAudio()
{
    const auto& user = userData();
    // Asks only about the movie, not isReplaced(): under a shared desktop the presenter goes
    // unseen but can still be heard. Without a user nothing is received.
    setReceiveAudio(user && !isMovieWithoutPresenterVideo() && !user->isAVOffMode() && !user->isAudioOffMode());
}

void OndemandPresenterVideoComponentModel::applyReceiveVideo()
{
    const auto& user = userData();
    setReceiveVideo(user && !isReplaced() && !user->isAVOffMode() && !user->isVideoOffMode());
}

void OndemandPresenterVideoComponentModel::changeAutoReceiveStream(const Event& event)
{
    applyReceiveAudio();
    applyReceiveVideo();
    // Comes last, so that listeners who look at this model find audio and video already decided.
    dispatchEvent(event.clone());
}

}  // namespace aulivo
