/*
 * Takes the models of the last live seminar down or back to their beginnings, one after the other.
 * Models that react to changes go before the data they watch, so the order matters.
 */
#include "business/room/resetLiveRoom.h"

#include "business/chat/LiveTextChatStatusManager.h"
#include "business/polls/LiveQuickEnqueteDataManager.h"
#include "business/sharing/LiveDesktopSharingStatusDataManager.h"
#include "business/speaking/LiveAudienceRemarkProcessManager.h"
#include "business/speaking/LiveAudienceRemarkRequestModel.h"
#include "data/settings/LiveDefine.h"
#include "foundation/LiveCore.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/users/MyUserData.h"
#include "foundation/users/UserList.h"

namespace aulivo {

void resetLiveRoom()
{
    LiveAudienceRemarkRequestModel::getInstance()->destroy();  // first: it would tell of the reset
    LiveAudienceRemarkProcessManager::getInstance()->reset();
    LiveDesktopSharingStatusDataManager::getInstance()->destroy();  // the next one follows the next core
    // Comes after the sharing status, which listens to this core.
    LiveCore::getInstance()->destroy();
    LiveTextChatStatusManager::getInstance()->reset();
    LiveQuickEnqueteDataManager::getInstance()->reset();
    LiveRoomDataManager::getInstance()->initialize();
    MyUserData::getInstance()->initialize();
    UserList::getInstance()->setPresenter(nullptr);
    UserList::getInstance()->setSpeaker(nullptr);
    // The settings go last, so whatever the steps above set off can still read them.
    LiveDefine::forget();
}

}  // namespace aulivo
