/*
 * Gives the presenter's seat in a recording its model, its avatar panel and the message for when
 * something else takes the picture's place. Changes to the sharing or movie stream run update(),
 * which asks for that message again.
 */
#include "components/video/OndemandPresenterSeatComponent.h"

#include "app/Text.h"
#include "components/video/VideoAvatarContainer.h"
#include "ondemand/video/OndemandPresenterVideoComponentModel.h"
#include "ondemand/video/OndemandVideoAvatarComponentModel.h"

namespace aulivo {

std::shared_ptr<VideoComponentModel> OndemandPresenterSeatComponent::createModel() const
{
    return make<OndemandPresenterVideoComponentModel>();
}

std::shared_ptr<QZContainer> OndemandPresenterSeatComponent::createVideoDisablePanel() const
{
    return make<VideoAvatarContainer>(OndemandVideoAvatarComponentModel::getInstance());
}

void OndemandPresenterSeatComponent::modelAddEventListener()
{
    using Recorded = OndemandVideoDataManagerEvent;
    OndemandUserSeatComponent::modelAddEventListener();
    // The base listens only for the seat's own stream and user, so without these the message would
    // lag behind.
    model->addEventListener({Recorded::DID_UPDATE_SHARING_STREAM, Recorded::DID_UPDATE_MOVIE_STREAM,
                             Recorded::DID_PAUSE_MOVIE_STREAM, Recorded::DID_SEEK_MOVIE_STREAM},
                            {this, [this] { update(); }});
}

QString OndemandPresenterSeatComponent::terminatedVideoAnnounce() const
{
    // The cast holds because createModel() makes just this type and the class is final.
    const auto& presenter = static_cast<const OndemandPresenterVideoComponentModel&>(*model);
    return presenter.isReplaced() ? "REMOTE_USER_VIDEO_TERMINATE_PLAY_FOR_SHARING"_text : QString();
}

}  // namespace aulivo
