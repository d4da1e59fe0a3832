/*
 * Decides from the shared board status and the user's role whether a change made here goes out,
 * and whether an arriving one still has to be drawn.
 */
#include "whiteboard/input/LiveWhiteboardOperationUtil.h"

#include "foundation/users/MyUserData.h"
#include "whiteboard/drawing/WhiteboardStatusManager.h"

namespace aulivo {

bool LiveWhiteboardOperationUtil::enabledMulticastData(bool onlyHost)
{
    const auto me = MyUserData::getInstance();
    return WhiteboardStatusManager::getInstance()->isSync() && (me->asHost() || (me->isSpeaker() && !onlyHost));
}

bool LiveWhiteboardOperationUtil::getIsRemoteData(double id)
{
    const auto me = MyUserData::getInstance();
    const auto status = WhiteboardStatusManager::getInstance();
    const bool drawsItself = me->asHost() || me->isSpeaker();
    // For a host whose status id is 7, data with id 7 gives false and 8 gives true; a negative id
    // counts as somebody else's.
    return status->isSync() && (!drawsItself || id < 0 || id != status->id);
}

}  // namespace aulivo
