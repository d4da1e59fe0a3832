/*
 * Keeps the audience's relay connection on a proxy that suits the kind of relay: an
 * OVPConnectionProxy for the CDN, a ServerConnectionProxy otherwise. A join builds the first proxy
 * and listens for switches of the configuration, each of which builds another one. A timer,
 * started by a successful connect and stopped when the proxy is replaced, makes some traffic from
 * time to time.
 */
#include "net/relay/LiveRelayConnectionManager.h"

#include "core/DebugTrace.h"
#include "core/NotificationCenter.h"
#include "data/RelayServerType.h"
#include "data/SeminarSDKNotificationNames.h"
#include "data/settings/LiveDefine.h"
#include "net/LiveSession.h"
#include "net/ProtocolListParser.h"
#include "net/ServerConnectionProxy.h"
#include "net/relay/LiveRelayConfiguration.h"
#include "net/relay/OVPConnectionProxy.h"

namespace aulivo {

std::shared_ptr<LiveRelayConnectionManager> LiveRelayConnectionManager::getInstance()
{
    return std::static_pointer_cast<LiveRelayConnectionManager>(relay());
}

void LiveRelayConnectionManager::init()
{
    _observation->addEventListener(Timer::timer, {this, &LiveRelayConnectionManager::keepWarm});
    NotificationCenter::getDefaultCenter()->addObserver(
        {this, &LiveRelayConnectionManager::onWillStartConnectLiveAction},
        SeminarSDKNotificationNames::nWillStartConnectLiveAction);
    // If the settings are there already, the join is dealt with at once instead of waiting for the
    // notification.
    if (LiveDefine::initialized())
        joinStarts();
}

void LiveRelayConnectionManager::onWillStartConnectLiveAction()
{
    joinStarts();
}

void LiveRelayConnectionManager::joinStarts()
{
    if (LiveSession::current()->myUser()->asHost())
        return;
    const auto configuration = LiveRelayConfiguration::getInstance();  // a new one since the last leave
    configuration->addEventListener(LiveRelayConfiguration::WILL_SWITCH_CDN,
                                    {this, &LiveRelayConnectionManager::onWillSwitchCdn});
    buildProxy(configuration->useAkamai());
}

// The configuration still holds the old choice, so the kind comes from where it is going.
void LiveRelayConnectionManager::onWillSwitchCdn(PropertyChangeEvent& event)
{
    const auto configuration = LiveRelayConfiguration::getInstance();
    const bool toPrimary = event.newValue().truth();
    // With a primary of another kind and an AKAMAI secondary, a new value of false picks the
    // secondary's kind and so builds the CDN proxy.
    buildProxy((toPrimary ? configuration->primaryCdnType() : configuration->secondaryCdnType()) ==
               RelayServerType::AKAMAI);
}

void LiveRelayConnectionManager::buildProxy(bool forCdn)
{
    DebugTrace::sendLog(u"[LiveRelayConnectionManager] createConnectionProxy willUseAkamai="_s +
                        (forCdn ? u'1' : u'0'));
    // The timer belongs to the connection that is being given up; statusReceived() starts it again
    // when the new one succeeds.
    _observation->stop();
    if (!forCdn) {
        setConnectionProxy(make<ServerConnectionProxy>());
        return;
    }
    const auto define = LiveDefine::getInstance();
    const auto proxy =
        make<OVPConnectionProxy>(ProtocolListParser::getOvpProtocolTypeList(define ? define->protocolList() : Value()));
    proxy->addEventListener(CdnConnection::error, {this, &LiveRelayConnectionManager::cdnFailed});
    setConnectionProxy(proxy);
}

bool LiveRelayConnectionManager::usesCdnProxy() const
{
    return std::dynamic_pointer_cast<OVPConnectionProxy>(connectionProxy()) != nullptr;
}

QString LiveRelayConnectionManager::getEdgeIP()
{
    const auto proxy = relay()->connectionProxy();
    if (!proxy || LiveSession::current()->myUser()->asHost())
        return {};
    // The CDN proxy tells the address it has reached, which may be a host name; the other proxy
    // tells the ip it has identified.
    return getInstance()->usesCdnProxy() ? proxy->domain() : proxy->identifiedIp();
}

void LiveRelayConnectionManager::cdnFailed(ErrorEvent& event)
{
    report(ConnectionManagerEvent::CONNECTION_ERROR);
    dispatchEvent(share(&event));
}

void LiveRelayConnectionManager::statusReceived(StatusEvent& event)
{
    const QString code = event.code();
    // A mere change of network leaves the timer alone. For a success the reset has to come before
    // the start, or it would undo it.
    if (code != u"NetConnection.Connect.NetworkChange")
        _observation->reset();
    if (code == u"NetConnection.Connect.Success")
        _observation->start();
    LiveServerConnectionManager::statusReceived(event);
}

void LiveRelayConnectionManager::keepWarm()
{
    // Runs every 900,000 ms, which is 15 minutes. Calls of the service do nothing on the CDN
    // proxy, so a bandwidth check takes the place of "monitorAlive" there.
    if (const auto cdn = std::dynamic_pointer_cast<OVPConnectionProxy>(connectionProxy()))
        cdn->detectBandwidth();
    else if (isConnected())
        calling(u"monitorAlive"_s);
}

}  // namespace aulivo
