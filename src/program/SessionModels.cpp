#include "program/SessionModels.h"

#include "business/chat/LiveTextChatStatusManager.h"
#include "business/polls/LiveQuickEnqueteDataManager.h"
#include "business/sharing/LiveDesktopSharingStatusDataManager.h"
#include "business/sharing/LiveSkiro3ControlModel.h"
#include "business/video/LiveFMLEControlModel.h"
#include "business/video/LiveMovieControlModel.h"
#include "business/video/LiveVideoAvatarComponentModel.h"
#include "business/video/VideoModelStreams.h"
#include "whiteboard/drawing/WhiteboardStatusManager.h"

namespace aulivo {

void SessionModels::provide()
{
    setCurrent(make<SessionModels>());
    ReceivedStreams::setCurrent(make<VideoModelStreams>());
}

void SessionModels::start(Model model)
{
    switch (model) {
    case Model::TextChatStatusManager: LiveTextChatStatusManager::getInstance()->setEventListeners(); break;
    case Model::QuickEnqueteDataManager: LiveQuickEnqueteDataManager::getInstance(); break;
    case Model::FMLEControl: LiveFMLEControlModel::getInstance(); break;
    case Model::Skiro3Control: LiveSkiro3ControlModel::getInstance()->connect(); break;
    default: break;
    }
}

void SessionModels::setProhibitChatList(const std::shared_ptr<ProhibitChatListData>& list)
{
    LiveTextChatStatusManager::getInstance()->setProhibitChatList(list);
}

void SessionModels::setChatStatus(bool permitted, bool isClosed)
{
    LiveTextChatStatusManager::getInstance()->permitted.set(permitted);
    LiveTextChatStatusManager::getInstance()->isClosed.set(isClosed);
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

void SessionModels::setWhiteboardId(const Value& id)
{
    WhiteboardStatusManager::getInstance()->id = id.toInt32();
}

}  // namespace aulivo
