#include "foundation/join/ConnectLiveFMLEManagerServerAction.h"

#include "core/DebugTrace.h"
#include "core/NotificationCenter.h"
#include "data/ConnectLiveErrorEvent.h"
#include "data/SeminarSDKNotificationNames.h"
#include "data/settings/LiveDefine.h"
#include "foundation/users/MyUserData.h"
#include "net/ProtocolListParser.h"

namespace aulivo {
namespace {

using Done = ConnectLiveEvent;
using Failed = ConnectLiveErrorEvent;
using Notices = SeminarSDKNotificationNames;

void trace(const QString& text)
{
    DebugTrace::sendLog(u"[ConnectLiveFMLEManagerServerAction] "_s + text);
}

void post(InternedName notification, const Value& object)
{
    NotificationCenter::getDefaultCenter()->postNotificationByNameObject(notification, object);
}

}  // namespace

void ConnectLiveFMLEManagerServerAction::run()
{
    if (_isRunning)
        return;
    _isRunning = true;
    post(Notices::nWillStartConnectLiveFMLEManagerServerAction, share(this));
    trace(u"startCheckProtocol"_s);
    const auto define = LiveDefine::getInstance();
    _race = make<ProtocolCheckAction>(define->centerServerAddress(), define->seminarId(),
                                      ProtocolListParser::getProtocolTypeList(define->protocolList()));
    _race->addEventListener(ProtocolCheckActionEvent::PROTOCOL_FIX, {this, &ConnectLiveFMLEManagerServerAction::found});
    _race->addEventListener(ProtocolCheckActionEvent::PROTOCOL_ERROR,
                            {this, &ConnectLiveFMLEManagerServerAction::notFound});
    _race->run();
}

void ConnectLiveFMLEManagerServerAction::destroy()
{
    _isRunning = false;
    _race.reset();
    if (const auto connector = std::exchange(_connector, nullptr))
        connector->destroy();
}

/// False when it was cancelled: then that has been told.
bool ConnectLiveFMLEManagerServerAction::goesOn()
{
    if (!_isRunning)
        dispatchEvent(make<Done>(Done::DID_CANCEL_CONNECT_SEMINAR));
    return _isRunning;
}

/// Who hears of it may run this action again.
void ConnectLiveFMLEManagerServerAction::failed(const QString& eventType, std::uint32_t reason,
                                                InternedName notification, const Value& object)
{
    _isRunning = false;
    dispatchEvent(make<Failed>(eventType, reason));
    post(notification, object);
}

void ConnectLiveFMLEManagerServerAction::found(ProtocolCheckActionEvent& way)
{
    if (!goesOn())
        return;
    const auto define = LiveDefine::getInstance();
    const QString uri =
        way.winner().uri(define->fmleManagerServerAddress(), define->fmleManagerApplicationName(), define->roomKey());
    dispatchEvent(make<Done>(Done::DID_PROTOCOL_COMPLETE_ON_FMLE_MANAGER_SERVER));
    post(Notices::nDidCheckProtocolToFMLEManagerServer, share(this));
    if (!goesOn())
        return;
    trace(u"serverURL="_s + uri);
    trace(u"connectToFMLEManagerServer"_s);
    _connector = make<ConnectServerAction>();
    _connector->addEventListener(ConnectionManagerEvent::DID_CONNECT,
                                 {this, &ConnectLiveFMLEManagerServerAction::didConnect});
    _connector->addEventListener(ConnectionManagerEvent::CONNECTION_ERROR,
                                 {this, &ConnectLiveFMLEManagerServerAction::didNotConnect});
    _connector->connect(ConnectionType::FMLE_MANAGER, uri, {nullptr, true});
}

void ConnectLiveFMLEManagerServerAction::notFound()
{
    failed(Failed::DID_PROTOCOL_ERROR_ON_FMLE_MANAGER_SERVER, 0, Notices::nDidErrorCheckProtocolToFMLEManagerServer,
           share(this));
}

void ConnectLiveFMLEManagerServerAction::didConnect()
{
    if (!goesOn())
        return;
    dispatchEvent(make<Done>(Done::DID_CONNECT_COMPLETE_ON_FMLE_MANAGER_SERVER));
    post(Notices::nDidConnectToFMLEManagerServer, share(this));
    trace(u"completeLoginFMLEManagerServer \n"_s);
    destroy();
    dispatchEvent(make<Done>(Done::DID_COMPLETE_CONNECT_SEMINAR));
    post(Notices::nDidEndConnectLiveFMLEManagerServerAction, MyUserData::getInstance()->pid);
}

void ConnectLiveFMLEManagerServerAction::didNotConnect(ConnectionManagerEvent& event)
{
    failed(Failed::DID_CONNECT_ERROR_ON_FMLE_MANAGER_SERVER, event.reason(),
           Notices::nDidErrorConnectToFMLEManagerServer, event.reason());
}

}  // namespace aulivo
