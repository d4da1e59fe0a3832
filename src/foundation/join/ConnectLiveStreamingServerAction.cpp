/*
 * Describes the streaming server to ConnectExtraServerAction. server() holds its connection type
 * and the events and notifications for each outcome, while url() and arguments() give what the
 * connection itself needs.
 */
#include "foundation/join/ConnectLiveStreamingServerAction.h"

#include "data/ConnectLiveErrorEvent.h"
#include "data/ConnectLiveEvent.h"
#include "data/settings/LiveDefine.h"
#include "foundation/users/MyUserData.h"

namespace aulivo {

const ConnectExtraServerAction::Server& ConnectLiveStreamingServerAction::server()
{
    using Notices = SeminarSDKNotificationNames;
    static const Server server = {
        .id = ConnectionType::STREAMING,
        .name = u"StreamingServer"_s,
        .didFindWay = ConnectLiveEvent::DID_PROTOCOL_COMPLETE_ON_STREAMING_SERVER,
        .didConnect = ConnectLiveEvent::DID_CONNECT_COMPLETE_ON_STREAMING_SERVER,
        .didNotFindWay = ConnectLiveErrorEvent::DID_PROTOCOL_ERROR_ON_STREAMING_SERVER,
        .didNotConnect = ConnectLiveErrorEvent::DID_CONNECT_ERROR_ON_STREAMING_SERVER,
        .nWillStart = Notices::nWillStartConnectLiveStreamingServerAction,
        .nDidFindWay = Notices::nDidCheckProtocolToStreamingServer,
        .nDidNotFindWay = Notices::nDidErrorCheckProtocolToStreamingServer,
        .nDidConnect = Notices::nDidConnectToStreamingServer,
        .nDidNotConnect = Notices::nDidErrorConnectToStreamingServer,
        .nDidEnd = Notices::nDidEndConnectLiveStreamingServerAction,
    };
    return server;
}

QString ConnectLiveStreamingServerAction::url(const ProtocolData& way) const
{
    const auto define = LiveDefine::getInstance();
    // Address and application are the settings of the center server, so a change to them moves
    // this connection, too.
    return way.uri(define->centerServerAddress(), define->centerApplicationName(), define->seminarId());
}

ConnectionProxy::Arguments ConnectLiveStreamingServerAction::arguments() const
{
    // Both values are read when the arguments are asked for, so MyUserData must hold the pid by
    // then.
    return {ConnectionType::MODE_STREAMING, MyUserData::getInstance()->pid};
}

}  // namespace aulivo
