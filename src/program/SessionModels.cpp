#include "program/SessionModels.h"

#include "business/sharing/LiveDesktopSharingStatusDataManager.h"
#include "business/video/LiveMovieControlModel.h"
#include "business/video/LiveVideoAvatarComponentModel.h"
#include "business/video/VideoModelStreams.h"

namespace aulivo {

void SessionModels::provide()
{
    setCurrent(make<SessionModels>());
    ReceivedStreams::setCurrent(make<VideoModelStreams>());
}

void SessionModels::setMovie(const std::shared_ptr<MoviePlayData>& movie)
{
    LiveMovieControlModel::getInstance()->setCurrentMovieData(movie);
}

void SessionModels::setPresenterAvatar(const std::shared_ptr<VideoAvatarData>& avatar)
{
    LiveVideoAvatarComponentModel::getInstance()->setPresenterAvatarData(avatar);
}

void SessionModels::setDesktopSharing(const std::shared_ptr<DesktopSharingStatusData>& status)
{
    LiveDesktopSharingStatusDataManager::getInstance()->setStatusData(status);
}

}  // namespace aulivo
