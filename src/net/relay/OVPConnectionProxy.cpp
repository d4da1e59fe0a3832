/*
 * Connects to the CDN in two steps: an HTTP request asks which edge serves this client, then the
 * CdnConnection opens with that edge as its override address. connect() keeps the url and
 * arguments for the second step, which edgeIdentified() takes when the request finishes. If the
 * attempt by host name fails, both steps run once more with the plain ip before an error is passed
 * on. initialize() has to come first, as it creates the request and, through renew(), the
 * connection.
 */
#include "net/relay/OVPConnectionProxy.h"

#include <QHostAddress>

#include "core/DebugTrace.h"
#include "core/gateway/XMLRequestAction.h"
#include "core/gateway/XMLRequestReasonType.h"
#include "data/LiveClientEventNames.h"
#include "data/RelayServerType.h"
#include "net/LiveSession.h"
#include "net/relay/LiveRelayConfiguration.h"
#include "net/video/DynamicStream.h"
#include "runtime/media/streams/CdnPlayStream.h"
#include "runtime/time/Clock.h"

namespace aulivo {
namespace {

constexpr int identificationTimeOutMs = 10'000;

/// It becomes part of a host name, so nothing else will do.
bool isIpAddress(const QString& text)
{
    const QHostAddress address(text);
    // The text must equal what QHostAddress writes back, so only the usual form of four numbers
    // passes and not another spelling of the same address.
    return address.protocol() == QAbstractSocket::IPv4Protocol && address.toString() == text;
}

bool isInTrouble(const QString& ip)
{
    const auto session = LiveSession::current();
    // Without a notice from the server even the own black list doesn't count; there would be no
    // recommended edge to turn to.
    return session->edgeInfo() &&
           (LiveRelayConfiguration::getInstance()->isDeprecated(ip) || session->ownEdgeBlackList().contains(ip));
}

}  // namespace

const QString OVPConnectionProxy::AKAMAI_EDGE_DOMAIN = QStringLiteral(AULIVO_AKAMAI_EDGE_DOMAIN);

OVPConnectionProxy::OVPConnectionProxy(std::vector<CdnConnection::Endpoint> endpoints, QString edgeDomain)
    : _endpoints(std::move(endpoints)), _edgeDomain(std::move(edgeDomain))
{
}

void OVPConnectionProxy::initialize()
{
    ConnectionProxy::initialize();
    _identification = make<XMLRequestAction>(identificationTimeOutMs);
    _identification->addEventListener(XMLRequestActionEvent::REQUEST_FINISH,
                                      {this, &OVPConnectionProxy::edgeIdentified});
    // Comes last because renew() stops the identification, which must exist by then.
    renew();
}

void OVPConnectionProxy::renew()
{
    const auto old = std::exchange(_connection, make<CdnConnection>(_endpoints));
    _connection->addEventListener({StatusEvent::netStatus, CdnConnection::bandwidth, CdnConnection::streamLength},
                                  {this, &OVPConnectionProxy::passOn});
    _connection->addEventListener(CdnConnection::error, {this, &OVPConnectionProxy::connectionFailed});
    // An answer still under way belongs to the old connection and would otherwise start the new
    // one with the old url.
    _identification->forceStop();
    if (old) {
        // The listeners go before the close, so that what the old connection reports while closing
        // isn't passed on as news of the new one.
        old->removeEventListenersOf(this);
        old->close();
    }
}

void OVPConnectionProxy::connect(const QString& url, Arguments arguments)
{
    _url = url;
    _arguments = std::move(arguments);
    // Each connect() begins with the host name again if there is an edge domain;
    // connectionFailed() clears the flag for the second attempt.
    _useHostName = !_edgeDomain.isEmpty();
    identifyEdge();
}

void OVPConnectionProxy::close()
{
    _identification->forceStop();
    _connection->close();
}

void OVPConnectionProxy::identifyEdge()
{
    const QString now = QString::number(static_cast<qint64>(clock::epochMs()));  // keeps caches from answering
    // Only the host is asked: of "host/application/path" the section before the first slash is
    // "host".
    _identification->run({.url = u"http://"_s + _url.section(u'/', 0, 0) + u"/fcs/ident?"_s + now});
}

void OVPConnectionProxy::edgeIdentified(XMLRequestActionEvent& event)
{
    // A failed request is logged but doesn't end the connect. Without a valid ip, useEdge() is
    // skipped and the override address stays as it was.
    if (event.reason() != XMLRequestReasonType::SUCCESS)
        DebugTrace::sendLog(u"[OVPConnectionProxy] ident "_s + event.reason());
    const QString ip = event.xml().child(u"ip"_s).text();
    if (isIpAddress(ip))
        useEdge(ip);

    // The connection already leads to the chosen edge, so it is kept: the session refreshes its
    // streams and the ip is submitted instead of connecting again.
    if (_connection->isConnected() && _connection->reachedAddress() == _identifiedIp) {
        LiveSession::current()->startRefreshStreams();
        LiveSession::current()->submit(LiveClientEventNames::DO_NOT_EDGE_FAILOVER_TO_REFRESH, _identifiedIp);
        return;
    }
    DebugTrace::sendLog(u"[OVPConnectionProxy] connect arg="_s + _url, _arguments);
    _connection->connect(_url, _arguments);
}

void OVPConnectionProxy::useEdge(const QString& ip)
{
    _identifiedIp = ip;
    if (isInTrouble(ip)) {
        const auto edge = LiveRelayConfiguration::getInstance()->chooseRecommendedEdge(RelayServerType::AKAMAI);
        // If no edge of this kind is recommended, the one in trouble is used all the same.
        _identifiedIp = edge ? edge->ip : ip;
    }
    const QString hostName = u'a' + QString(_identifiedIp).replace(u'.', u'-') + _edgeDomain;
    const QString address = _useHostName ? hostName : _identifiedIp;
    DebugTrace::sendLog(u"[OVPConnectionProxy] connect override host="_s + address);
    _connection->setOverrideAddress(address);
}

void OVPConnectionProxy::connectionFailed(ErrorEvent& event)
{
    // The exchange lets this happen once for each connect(): the first failure by host name leads
    // to a new identification and the plain ip, the next one reaches the listeners.
    if (std::exchange(_useHostName, false))
        identifyEdge();
    else
        passOn(event);
}

void OVPConnectionProxy::passOn(Event& event)
{
    dispatchEvent(share(&event));
}

std::shared_ptr<PlayStream> OVPConnectionProxy::createStream()
{
    // Null while there is no connection, so the result must be checked.
    return isConnected() ? make<CdnPlayStream>(netConnection()) : nullptr;
}

std::shared_ptr<PlayStream> OVPConnectionProxy::createDynamicStream(DynamicStreamItem item)
{
    return isConnected() ? make<AkamaiDynamicStream>(netConnection(), std::move(item)) : nullptr;
}

}  // namespace aulivo
