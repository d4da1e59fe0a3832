#include "ondemand/video/OndemandMovieVideoComponentModel.h"

#include "business/video/VideoPlayModeManager.h"
#include "data/recording/OndemandRecDataConfiguration.h"
#include "ondemand/video/OndemandMovieVideoComponentModelEvent.h"
#include "runtime/media/PlayStream.h"
#include "runtime/rtmp/StatusEvent.h"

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
    statusManager()->addEventListener(Recorded::DID_SEEK_MOVIE_STREAM, {this, [this](const Recorded& event) {
                                                                            tellWhetherShared();  // it may have ended
                                                                            didSeekStream(event);
                                                                        }});
    statusManager()->addEventListener(Recorded::DID_PAUSE_MOVIE_STREAM, {this, [this] { _isPause = true; }});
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

void OndemandMovieVideoComponentModel::didUpdateStream(const Recorded& event)
{
    _isPause = false;
    OndemandSharedVideoComponentModel::didUpdateStream(event);
}

void OndemandMovieVideoComponentModel::didStartStream()
{
    if (const auto& movie = statusManager()->movieData(); !movie || !movie->isPause())
        OndemandSharedVideoComponentModel::didStartStream();
}

/// The server shows the picture of another place only to who plays.
void OndemandMovieVideoComponentModel::seek(int seconds)
{
    const auto& movie = statusManager()->movieData();
    _isPause = movie && movie->isPause();
    OndemandSharedVideoComponentModel::seek(seconds);
    if (ns())
        ns()->resume();
}

void OndemandMovieVideoComponentModel::netStatusHandler(StatusEvent& event)
{
    const bool hasPicture = event.code() == u"NetStream.Buffer.Full" || event.code() == u"NetStream.Seek.Notify";
    if (hasPicture && std::exchange(_isPause, false))
        didPauseStream();
    OndemandSharedVideoComponentModel::netStatusHandler(event);
}

}  // namespace aulivo
