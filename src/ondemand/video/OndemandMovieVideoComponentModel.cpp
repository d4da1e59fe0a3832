/*
 * Ties the playback inherited from the base class to the recorded movie. The status manager holds
 * the movie's data and tells of updates and seeks; the base class asks here for the stream, the
 * position and whether the picture stands still. Listeners are told of start or end on updates and
 * on seeks alike.
 */
#include "ondemand/video/OndemandMovieVideoComponentModel.h"

#include "business/video/VideoPlayModeManager.h"
#include "data/recording/OndemandRecDataConfiguration.h"
#include "ondemand/video/OndemandMovieVideoComponentModelEvent.h"

namespace aulivo {

using Self = OndemandMovieVideoComponentModel;
using Recorded = OndemandVideoDataManagerEvent;

OndemandMovieVideoComponentModel::OndemandMovieVideoComponentModel()
    : OndemandSharedVideoComponentModel(OndemandRecDataConfiguration::movieStreamDatas())
{
}

void OndemandMovieVideoComponentModel::initialize()
{
    OndemandSharedVideoComponentModel::initialize();
    statusManager()->addEventListener(Recorded::DID_UPDATE_MOVIE_STREAM, {this, &Self::didUpdateStream});
    // Goes to didSeekMovie() and not straight to didSeekStream(), since a jump along the timeline
    // can also lead out of the movie or into it.
    statusManager()->addEventListener(Recorded::DID_SEEK_MOVIE_STREAM, {this, &Self::didSeekMovie});
    VideoPlayModeManager::setMovieVideoModel(share(this));
}

std::shared_ptr<OndemandStreamEventData> OndemandMovieVideoComponentModel::shared() const
{
    return statusManager()->movieData();
}

void OndemandMovieVideoComponentModel::tellWhetherShared()
{
    using Told = OndemandMovieVideoComponentModelEvent;
    dispatchEvent(make<Told>(shared() ? Told::DID_START_MOVIE : Told::DID_TERMINATE_MOVIE));
}

void OndemandMovieVideoComponentModel::didSeekMovie()
{
    tellWhetherShared();  // it may have ended
    didSeekStream();
}

bool OndemandMovieVideoComponentModel::standsStill() const
{
    const auto& movie = statusManager()->movieData();
    // Without a movie the answer is false: nothing is there that could stand still.
    return movie && movie->isPause();
}

double OndemandMovieVideoComponentModel::getCurrentNetStreamTime(int clockTimeMs) const
{
    return statusManager()->getSeekMovieSec(clockTimeMs);
}

}  // namespace aulivo
