/*
 * Closes the streaming connection, then logs and posts the end within the same call, without
 * waiting for a CLOSE event.
 */
#include "foundation/join/DisconnectLiveStreamingServerAction.h"

#include "core/DebugTrace.h"
#include "core/postNotification.h"
#include "data/SeminarSDKNotificationNames.h"
#include "net/LiveServerConnectionManager.h"

namespace aulivo {

void DisconnectLiveStreamingServerAction::run()
{
    LiveServerConnectionManager::streaming()->close();
    DebugTrace::sendLog(u"[DisconnectLiveStreamingServerAction] CompleteDisconnectFromStreamingServer"_s);
    postNotification(SeminarSDKNotificationNames::nDidDisconnectFromStreamingServer, share(this));
}

}  // namespace aulivo
