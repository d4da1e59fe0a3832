/*
 * Connects one further server in up to two steps: a race for a way to the center server, then the
 * connection itself. The subclass supplies the names to tell, the address for the winning way and
 * the arguments. Each step reports its outcome through `passed` or `failed`, and a false `passed`
 * ends the path there.
 */
#include "foundation/join/ConnectExtraServerAction.h"

#include "core/DebugTrace.h"
#include "core/postNotification.h"
#include "data/ConnectLiveEvent.h"
#include "data/settings/LiveDefine.h"
#include "foundation/users/MyUserData.h"

namespace aulivo {

void ConnectExtraServerAction::startWith(const QString& knownUrl)
{
    if (!start(_server.nWillStart))
        return;
    // A known address skips the race, so nothing is told about a way being found.
    if (!knownUrl.isEmpty())
        return connect(knownUrl);
    trace(u"startCheckProtocol"_s);
    race(LiveDefine::getInstance()->centerServerAddress(), {this, &ConnectExtraServerAction::didFindWay},
         {this, &ConnectExtraServerAction::didNotFindWay});
}

void ConnectExtraServerAction::didFindWay(ProtocolCheckActionEvent& event)
{
    // The race was run against the center server; `url` applies its winner to this server.
    if (passed(_server.didFindWay, _server.nDidFindWay))
        connect(url(event.winner()));
}

void ConnectExtraServerAction::didNotFindWay()
{
    failed(_server.didNotFindWay, 0, _server.nDidNotFindWay, share(this));
}

void ConnectExtraServerAction::connect(const QString& url)
{
    trace(u"serverURL="_s + url);
    trace(u"connectTo"_s + _server.name);
    const auto connector = makeConnector();
    // Both listeners are attached before connecting, so that an early outcome isn't missed.
    connector->addEventListener(ConnectionManagerEvent::DID_CONNECT, {this, &ConnectExtraServerAction::didConnect});
    connector->addEventListener(ConnectionManagerEvent::CONNECTION_ERROR,
                                {this, &ConnectExtraServerAction::didNotConnect});
    connector->connect(_server.id, url, arguments());
}

void ConnectExtraServerAction::didConnect()
{
    if (!passed(_server.didConnect, _server.nDidConnect))
        return;
    trace(u"completeLogin"_s + _server.name + u" \n"_s);
    destroy();
    dispatchEvent(make<ConnectLiveEvent>(ConnectLiveEvent::DID_COMPLETE_CONNECT_SEMINAR));
    postNotification(_server.nDidEnd, MyUserData::getInstance()->pid);
}

void ConnectExtraServerAction::didNotConnect(ConnectionManagerEvent& event)
{
    failed(_server.didNotConnect, event.reason(), _server.nDidNotConnect, event.reason());
}

void ConnectExtraServerAction::trace(const QString& text) const
{
    DebugTrace::sendLog(u"[ConnectLive"_s + _server.name + u"Action] "_s + text);
}

}  // namespace aulivo
