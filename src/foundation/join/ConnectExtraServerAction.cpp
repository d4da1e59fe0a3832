#include "foundation/join/ConnectExtraServerAction.h"

#include "core/DebugTrace.h"
#include "core/NotificationCenter.h"
#include "data/ConnectLiveErrorEvent.h"
#include "data/ConnectLiveEvent.h"
#include "data/settings/LiveDefine.h"
#include "foundation/users/MyUserData.h"
#include "net/ProtocolListParser.h"

namespace aulivo {
namespace {

using Done = ConnectLiveEvent;

void post(InternedName notification, const Value& object)
{
    NotificationCenter::getDefaultCenter()->postNotificationByNameObject(notification, object);
}

}  // namespace

void ConnectExtraServerAction::start(const QString& knownUrl)
{
    if (_isRunning)
        return;
    _isRunning = true;
    post(_server.nWillStart, share(this));
    if (knownUrl.isEmpty())
        race();
    else
        connect(knownUrl);
}

void ConnectExtraServerAction::destroy()
{
    _isRunning = false;
    _race.reset();
    if (const auto connector = std::exchange(_connector, nullptr))
        connector->destroy();
}

/// False when it was cancelled: then that has been told.
bool ConnectExtraServerAction::goesOn()
{
    if (!_isRunning)
        dispatchEvent(make<Done>(Done::DID_CANCEL_CONNECT_SEMINAR));
    return _isRunning;
}

void ConnectExtraServerAction::race()
{
    trace(u"startCheckProtocol"_s);
    const auto define = LiveDefine::getInstance();
    _race = make<ProtocolCheckAction>(define->centerServerAddress(), define->seminarId(),
                                      ProtocolListParser::getProtocolTypeList(define->protocolList()));
    _race->addEventListener(ProtocolCheckActionEvent::PROTOCOL_FIX, {this, &ConnectExtraServerAction::didFindWay});
    _race->addEventListener(ProtocolCheckActionEvent::PROTOCOL_ERROR, {this, &ConnectExtraServerAction::didNotFindWay});
    _race->run();
}

void ConnectExtraServerAction::didFindWay(ProtocolCheckActionEvent& event)
{
    if (!goesOn())
        return;
    dispatchEvent(make<Done>(_server.didFindWay));
    post(_server.nDidFindWay, share(this));
    if (goesOn())  // listeners may have had enough
        connect(url(event.winner()));
}

void ConnectExtraServerAction::didNotFindWay()
{
    fail(_server.didNotFindWay, 0, _server.nDidNotFindWay, share(this));
}

void ConnectExtraServerAction::connect(const QString& url)
{
    trace(u"serverURL="_s + url);
    trace(u"connectTo"_s + _server.name);
    _connector = make<ConnectServerAction>();
    _connector->addEventListener(ConnectionManagerEvent::DID_CONNECT, {this, &ConnectExtraServerAction::didConnect});
    _connector->addEventListener(ConnectionManagerEvent::CONNECTION_ERROR,
                                 {this, &ConnectExtraServerAction::didNotConnect});
    _connector->connect(_server.id, url, arguments());
}

void ConnectExtraServerAction::didConnect()
{
    if (!goesOn())
        return;
    dispatchEvent(make<Done>(_server.didConnect));
    post(_server.nDidConnect, share(this));
    trace(u"completeLogin"_s + _server.name + u" \n"_s);
    destroy();
    dispatchEvent(make<Done>(Done::DID_COMPLETE_CONNECT_SEMINAR));
    post(_server.nDidEnd, MyUserData::getInstance()->pid);
}

void ConnectExtraServerAction::didNotConnect(ConnectionManagerEvent& event)
{
    fail(_server.didNotConnect, event.reason(), _server.nDidNotConnect, event.reason());
}

void ConnectExtraServerAction::fail(const QString& eventType, std::uint32_t reason, InternedName notification,
                                    const Value& object)
{
    _isRunning = false;  // first: who hears of it may run this action again
    dispatchEvent(make<ConnectLiveErrorEvent>(eventType, reason));
    post(notification, object);
}

void ConnectExtraServerAction::trace(const QString& text) const
{
    DebugTrace::sendLog(u"[ConnectLive"_s + _server.name + u"Action] "_s + text);
}

}  // namespace aulivo
