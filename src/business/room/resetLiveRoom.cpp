#include "business/room/resetLiveRoom.h"

#include "business/chat/LiveTextChatStatusManager.h"
#include "business/polls/LiveQuickEnqueteDataManager.h"
#include "business/sharing/LiveDesktopSharingStatusDataManager.h"
#include "business/speaking/LiveAudienceRemarkProcessManager.h"
#include "business/speaking/LiveAudienceRemarkRequestModel.h"
#include "foundation/LiveCore.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/users/MyUserData.h"

namespace aulivo {

void resetLiveRoom()
{
    LiveAudienceRemarkRequestModel::getInstance()->destroy();
    LiveAudienceRemarkProcessManager::getInstance()->reset();
    LiveCore::getInstance()->destroy();
    LiveTextChatStatusManager::getInstance()->reset();
    LiveQuickEnqueteDataManager::getInstance()->reset();
    LiveDesktopSharingStatusDataManager::getInstance()->initialize();
    LiveRoomDataManager::getInstance()->initialize();
    MyUserData::getInstance()->initialize();
}

}  // namespace aulivo
