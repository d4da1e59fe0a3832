/*
 * Makes the seats and the board that both forms of a recording's room share, and leaves their
 * arrangement to the subclasses. Movies are called into whereabouts and ended there as the
 * recorded data changes. A change of speed is passed on to each seat and to the board, with the
 * streams of the old and the new speed.
 */
#include "components/pages/OndemandRoomPages.h"

#include "components/video/OndemandPresenterSeatComponent.h"
#include "components/video/OndemandSharingSeatComponent.h"
#include "components/video/OndemandSpeakerSeatComponent.h"
#include "components/whiteboard/OndemandWhiteboardComponent.h"

namespace aulivo {

void OndemandRoomPages::initialize()
{
    RoomPages::initialize();
    videoStatusManager = OndemandVideoDataManager::getInstance();
    mainVideo = make<OndemandPresenterSeatComponent>();
    subVideo = make<OndemandSpeakerSeatComponent>();
    sharingVideo = make<OndemandSharingSeatComponent>();
    whiteboard = make<OndemandWhiteboardComponent>();
    const auto followMovie = [this] {
        // One listener serves start and end: the event only says that something changed, and the
        // present data tells which.
        if (videoStatusManager->movieData())
            whereabouts.call(Show::Movie);
        else
            whereabouts.end(Show::Movie);
        showWhereabouts();
    };
    videoStatusManager->addEventListener(OndemandVideoDataManagerEvent::DID_UPDATE_MOVIE_STREAM, {this, followMovie});
}

bool OndemandRoomPages::hasSpeaker() const
{
    // An empty pid stands for no speaker; speakerUserData itself must not be null here.
    return !videoStatusManager->speakerUserData()->pid.isEmpty();
}

bool OndemandRoomPages::isPresenterVideo(const std::shared_ptr<EventSource>& target) const
{
    // A null target, or one that is no Node, comes out of the cast as null and gives false.
    const auto node = std::dynamic_pointer_cast<Node>(target);
    return node && mainVideo->contains(node.get());
}

void OndemandRoomPages::switchSpeedStream(const SpeedPlaybackData& current, const SpeedPlaybackData& next)
{
    mainVideo->switchSpeedStream(current.presenterStreamDatas, next.presenterStreamDatas);
    subVideo->switchSpeedStream(current.audienceStreamDatas, next.audienceStreamDatas);
    sharingVideo->switchSpeedStream(current.sharingStreamDatas, next.sharingStreamDatas);
    whiteboard->switchMovieSpeedStream(current.movieStreamDatas, next.movieStreamDatas);
}

}  // namespace aulivo
