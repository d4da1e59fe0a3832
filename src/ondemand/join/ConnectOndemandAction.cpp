/*
 * Finds out by parallel checks how the center, whiteboard and CDN servers can be reached, writes
 * the protocols and ports found into OndemandDefine, and then connects one server after the other.
 * Each check ends in finishCheck, which counts down and goes on only after the last. A failed
 * center or whiteboard check ends the way in; a CDN that fails is merely left out. The CDN
 * connection, if used, comes before the streaming connection, whose outcome decides the whole.
 */
#include "ondemand/join/ConnectOndemandAction.h"

#include "core/NotificationCenter.h"
#include "core/Utils.h"
#include "data/LiveServerConnectionErrorReason.h"
#include "data/settings/OndemandDefine.h"
#include "net/ProtocolListParser.h"
#include "ondemand/join/ConnectOndemandErrorEvent.h"
#include "ondemand/join/ConnectOndemandEvent.h"

namespace aulivo {

using Self = ConnectOndemandAction;
using Done = ConnectOndemandEvent;
using Failed = ConnectOndemandErrorEvent;
using Check = ProtocolCheckActionEvent;

const InternedName Self::nDidEndConnectOndemandAction = Utils::intern("nDidEndConnectOndemandAction");

// Meant for one call per object: the failed domains aren't cleared here, so a second run would end
// in the failure of the first.
void ConnectOndemandAction::run(const Value& loginArgument)
{
    _define = OndemandDefine::getInstance();
    _loginArgument = loginArgument;
    const QString center = _define->centerServerAddress();
    const QString whiteboard = _define->whiteBoardServerAddress();
    const QString instance = _define->centerInstanceName();
    const auto ways = ProtocolListParser::getProtocolTypeList(_define->protocolList());
    // Set before the first check begins, so a check that ends at once can't bring the count to 0
    // early. The CDN counts even without an address, as checkCdn then finishes it by itself: 2
    // with a shared server, 3 with separate ones.
    _checksLeft = center == whiteboard ? 2 : 3;

    begin(make<ProtocolCheckAction>(center, instance, ways), &Self::didCheckCenter);
    if (center != whiteboard)
        begin(make<ProtocolCheckAction>(whiteboard, instance, ways), &Self::didCheckWhiteboard);
    checkCdn();
}

void ConnectOndemandAction::stop()
{
    for (const auto& check : std::exchange(_checks, {}))
        check->removeEventListenersOf(this);
    // A listener may call this while a check is being reported. The finishCheck that follows then
    // counts from 0 to -1 and returns, so no connection is begun.
    _checksLeft = 0;
    // Copied because letGo empties the member. Closing comes after the listeners are gone, so the
    // close isn't taken for an outcome.
    const Server server = _connecting;
    letGo();
    if (server)
        server->close();
}

// The ways to the servers

void ConnectOndemandAction::begin(const std::shared_ptr<ProtocolCheckAction>& check, void (Self::*whenDone)(Check&))
{
    check->addEventListener({Check::PROTOCOL_FIX, Check::PROTOCOL_ERROR}, {this, whenDone});
    _checks.push_back(check);
    check->run();
}

void ConnectOndemandAction::checkCdn()
{
    // A protocol found earlier must not remain when there is no CDN now or its check fails.
    _define->streamServerProtocol.clear();
    if (_define->streamFmsAddress().isEmpty())
        return finishCheck();
    begin(make<ProtocolCheckAction>(_define->streamFmsAddress(), _define->streamInstanceName(),
                                    ProtocolListParser::getProtocolTypeList(_define->protocolList(), true),
                                    QStringList(_define->streamApplicationName())),
          &Self::didCheckCdn);
}

void ConnectOndemandAction::didCheckCenter(Check& result)
{
    if (result.type() == Check::PROTOCOL_ERROR) {
        _failedCheckDomains.append(_define->centerServerAddress());
    } else {
        _define->centerServerProtocol = result.protocol();
        _define->centerServerPort = result.port();
        dispatchEvent(make<Done>(Done::DID_PROTOCOL_COMPLETE_ON_CENTER_SERVER));
        // One server plays both parts, so its result is stored for the whiteboard too. The return
        // leaves finishCheck to didCheckWhiteboard; calling it here as well would count one check
        // twice.
        if (_define->centerServerAddress() == _define->whiteBoardServerAddress())
            return didCheckWhiteboard(result);
    }
    finishCheck();
}

void ConnectOndemandAction::didCheckWhiteboard(Check& result)
{
    if (result.type() == Check::PROTOCOL_ERROR) {
        _failedCheckDomains.append(_define->whiteBoardServerAddress());
    } else {
        _define->whiteboardServerProtocol = result.protocol();
        _define->whiteboardServerPort = result.port();
        dispatchEvent(make<Done>(Done::DID_PROTOCOL_COMPLETE_ON_WHITEBOARD_SERVER));
    }
    finishCheck();
}

// A failure isn't added to the failed domains, as a recording can be entered without the CDN.
void ConnectOndemandAction::didCheckCdn(Check& result)
{
    _useCdn = result.type() == Check::PROTOCOL_FIX;
    if (_useCdn) {
        _define->streamServerProtocol = result.protocol();
        _define->streamServerPort = result.port();
    }
    finishCheck();
}

void ConnectOndemandAction::finishCheck()
{
    if (--_checksLeft != 0)  // fewer: stopped by whoever heard of this one
        return;
    _checks.clear();
    if (!_failedCheckDomains.isEmpty()) {
        // The check that failed first names the error. If the whiteboard fails before the center,
        // the whiteboard error is sent, and just that one. With a shared address it is the center
        // error.
        const bool isCenter = _failedCheckDomains.front() == _define->centerServerAddress();
        dispatchEvent(make<Failed>(isCenter ? Failed::DID_PROTOCOL_ERROR_ON_CENTER_SERVER
                                            : Failed::DID_PROTOCOL_ERROR_ON_WHITEBOARD_SERVER));
    } else if (_useCdn) {
        connectCdn();
    } else {
        connectStreaming();
    }
}

// The connections

void ConnectOndemandAction::follow(const Server& server, void (Self::*outcome)(ConnectionManagerEvent&))
{
    // Callers follow a server before they call connect on it, so an outcome reported at once is
    // still heard, and stop() knows what to close.
    _connecting = server;
    server->addEventListener({ConnectionManagerEvent::DID_CONNECT, ConnectionManagerEvent::CONNECTION_ERROR,
                              ConnectionManagerEvent::CONNECTION_UNKNOWN_ERROR},
                             {this, outcome});
}

// Takes away the listeners only; the connection itself stays as it is. Later events of that server
// then can't be taken for the outcome of this attempt.
void ConnectOndemandAction::letGo()
{
    if (const auto server = std::exchange(_connecting, nullptr))
        server->removeEventListenersOf(this);
}

void ConnectOndemandAction::connectCdn()
{
    const auto server = OndemandServerConnectionManager::cdnStreaming();
    follow(server, &Self::didConnectCdn);
    server->connect(_define->streamServerUrl() + u'/' + _define->streamInstanceName());
}

void ConnectOndemandAction::didConnectCdn(ConnectionManagerEvent& event)
{
    letGo();
    // The check may have succeeded and the connection still fail, so the flag is set anew. Either
    // way the streaming connection comes next.
    _useCdn = event.type() == ConnectionManagerEvent::DID_CONNECT;
    connectStreaming();
}

void ConnectOndemandAction::connectStreaming()
{
    const auto server = OndemandServerConnectionManager::streaming();
    follow(server, &Self::didConnectStreaming);
    // The streaming connection leads to the center server's application, and the login argument
    // goes along with it.
    server->connect(_define->centerServerUrl() + u'/' + _define->centerInstanceName(),
                    {ConnectionType::MODE_ONDEMAND_STREAMING, _loginArgument});
}

void ConnectOndemandAction::didConnectStreaming(ConnectionManagerEvent& event)
{
    letGo();
    if (event.type() != ConnectionManagerEvent::DID_CONNECT) {
        // Only CONNECTION_ERROR has its reason read. An unknown error is told as ERROR_REJECTED
        // instead of the event's default 0, which means that no way leads to the server.
        const auto reason = event.type() == ConnectionManagerEvent::CONNECTION_ERROR
                                ? event.reason()
                                : LiveServerConnectionErrorReason::ERROR_REJECTED;
        dispatchEvent(make<Failed>(Failed::DID_CONNECT_ERROR_ON_STREAMING_SERVER, reason));
        return;
    }
    dispatchEvent(make<Done>(Done::DID_CONNECT_COMPLETE_ON_STREAMING_SERVER));
    dispatchEvent(make<Done>(Done::DID_COMPLETE_CONNECT_ONDEMAND));
    NotificationCenter::getDefaultCenter()->postNotificationByNameObject(nDidEndConnectOndemandAction, _loginArgument);
}

}  // namespace aulivo
