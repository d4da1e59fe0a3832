/*
 * Describes the FMLE manager server to ConnectExtraServerAction. The table in server() names its
 * connection type and what is told at each outcome, and url() builds the address for a given way
 * from the current settings.
 */
#include "foundation/join/ConnectLiveFMLEManagerServerAction.h"

#include "data/ConnectLiveErrorEvent.h"
#include "data/ConnectLiveEvent.h"
#include "data/settings/LiveDefine.h"

namespace aulivo {

const ConnectExtraServerAction::Server& ConnectLiveFMLEManagerServerAction::server()
{
    using Notices = SeminarSDKNotificationNames;
    // Built once, at the first call. The constructor passes it to the base class, before this
    // object's own part exists, so the function has to be static.
    static const Server server = {
        .id = ConnectionType::FMLE_MANAGER,
        .name = u"FMLEManagerServer"_s,
        .didFindWay = ConnectLiveEvent::DID_PROTOCOL_COMPLETE_ON_FMLE_MANAGER_SERVER,
        .didConnect = ConnectLiveEvent::DID_CONNECT_COMPLETE_ON_FMLE_MANAGER_SERVER,
        .didNotFindWay = ConnectLiveErrorEvent::DID_PROTOCOL_ERROR_ON_FMLE_MANAGER_SERVER,
        .didNotConnect = ConnectLiveErrorEvent::DID_CONNECT_ERROR_ON_FMLE_MANAGER_SERVER,
        .nWillStart = Notices::nWillStartConnectLiveFMLEManagerServerAction,
        .nDidFindWay = Notices::nDidCheckProtocolToFMLEManagerServer,
        .nDidNotFindWay = Notices::nDidErrorCheckProtocolToFMLEManagerServer,
        .nDidConnect = Notices::nDidConnectToFMLEManagerServer,
        .nDidNotConnect = Notices::nDidErrorConnectToFMLEManagerServer,
        .nDidEnd = Notices::nDidEndConnectLiveFMLEManagerServerAction,
    };
    return server;
}

QString ConnectLiveFMLEManagerServerAction::url(const ProtocolData& way) const
{
    const auto define = LiveDefine::getInstance();
    return way.uri(define->fmleManagerServerAddress(), define->fmleManagerApplicationName(), define->roomKey());
}

}  // namespace aulivo
