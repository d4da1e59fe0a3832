/*
 * Holds the status of the shared desktop and dispatches an event whenever it is set. The end of
 * the seminar, a forced exit, a rejected double login and a new connection to the center server
 * clear it.
 */
#include "business/sharing/LiveDesktopSharingStatusDataManager.h"

#include "data/ConnectLiveEvent.h"
#include "foundation/LiveCore.h"
#include "foundation/messages/RemoteEvent.h"

namespace aulivo {

void LiveDesktopSharingStatusDataManager::initialize()
{
    ComponentModel::initialize();
    const auto core = LiveCore::getInstance();
    core->addEventListener({RemoteEvent::END_SEMINAR, RemoteEvent::COERCION_EXIT, RemoteEvent::REJECTED_BY_MULTI_LOGIN,
                            ConnectLiveEvent::DID_CONNECT_COMPLETE_ON_CENTER_SERVER},
                           {this, &LiveDesktopSharingStatusDataManager::reset});
}

void LiveDesktopSharingStatusDataManager::reset()
{
    // Without this check, listeners would hear of an end when nothing was shared.
    if (_profile)
        setStatusData(nullptr);
}

void LiveDesktopSharingStatusDataManager::setStatusData(const std::shared_ptr<DesktopSharingStatusData>& status)
{
    // Stored before the event, so listeners that ask profile() or activation() get the new state.
    _profile = status;
    dispatchEvent(make<DesktopSharingClientDataManagerEvent>(
        DesktopSharingClientDataManagerEvent::DID_UPDATE_DESKTOP_SHARING_STATUS_DATA, status));
}

}  // namespace aulivo
