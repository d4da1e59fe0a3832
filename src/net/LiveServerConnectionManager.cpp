/*
 * Keeps one manager per server id in a shared map and steers its connection through connecting,
 * renewing, reconnecting and closing. A connect stores the address that reconnect() uses again,
 * and _isReconnect remembers which of the two is under way until connected() reports the outcome.
 * Call handlers and keep-alive observation go to the current proxy and are skipped while there is
 * none. destroy() takes the manager out of the map, so a later request for that id builds another.
 */
#include "net/LiveServerConnectionManager.h"

#include "data/LiveClientEventNames.h"
#include "data/LiveServerConnectionErrorReason.h"
#include "data/settings/LiveDefine.h"
#include "net/KeepAliveObserver.h"
#include "net/LiveSession.h"
#include "net/ServerConnectionProxy.h"
#include "net/relay/LiveRelayConnectionManager.h"
#include "runtime/object/Singletons.h"

namespace aulivo {
namespace {

using Reason = LiveServerConnectionErrorReason;
using Managers = std::map<std::uint32_t, std::shared_ptr<LiveServerConnectionManager>>;

Managers& managers()
{
    return *Singletons::get<Managers>([] { return std::make_shared<Managers>(); });
}

}  // namespace

std::shared_ptr<LiveServerConnectionManager> LiveServerConnectionManager::getInstanceOf(std::uint32_t id)
{
    if (const auto found = managers().find(id); found != managers().end())
        return found->second;
    // Both branches need one type, hence the cast of the relay's subclass.
    const auto manager =
        id == ConnectionType::RELAY
            ? std::static_pointer_cast<LiveServerConnectionManager>(make<LiveRelayConnectionManager>(Key()))
            : make<LiveServerConnectionManager>(Key(), id);
    managers()[id] = manager;
    return manager;
}

// The seminar's settings may be newer than this manager, so each connect reads them again.
void LiveServerConnectionManager::applyPingSettings()
{
    const auto define = LiveDefine::getInstance();
    // Missing settings count as 0, and 0 or less selects the proxy's default: an interval of 5 is
    // used as it stands, -1 is not.
    const double interval = define ? define->pingIntervalSeconds() : 0;
    const double outTime = define ? define->pingOutTime() : 0;
    connectionProxy()->setPingInterval(interval > 0 ? interval : ServerConnectionProxy::DEFAULT_PING_INTERVAL);
    connectionProxy()->setPingOutTime(outTime > 0 ? outTime : ServerConnectionProxy::DEFAULT_PING_OUT_TIME);
}

// Connecting and closing

void LiveServerConnectionManager::connect(const QString& uri, Arguments arguments)
{
    _isReconnect = false;
    _uri = uri;
    ServerConnectionManager::connect(uri, std::move(arguments));
}

bool LiveServerConnectionManager::reconnect(Arguments arguments)
{
    if (_uri.isEmpty() || !connectionProxy())
        return false;
    _isReconnect = true;
    renew();
    report(ConnectionManagerEvent::WILL_RECONNECT);
    // The connect below goes straight to the proxy, past connect(), which would reset
    // _isReconnect. So the ping settings have to be applied here.
    applyPingSettings();
    connectionProxy()->connect(_uri, std::move(arguments));
    return true;
}

void LiveServerConnectionManager::renew()
{
    report(ConnectionManagerEvent::WILL_RENEW);
    // Makes isMissing() false from here on; connected() takes the mark back after a reconnect.
    _isHopeClosed = true;
    if (connectionProxy())
        connectionProxy()->renew();
    report(ConnectionManagerEvent::DID_RENEW);
}

void LiveServerConnectionManager::close()
{
    _isReconnect = false;
    ServerConnectionManager::close();
}

void LiveServerConnectionManager::destroy()
{
    // The map may hold the last other reference, so this one keeps the object alive until the
    // method ends.
    const auto self = share(this);
    stopKeepAliveObservation();
    // Listeners go before close(), so what the proxy reports while closing no longer reaches this
    // manager.
    if (connectionProxy())
        connectionProxy()->removeEventListenersOf(this);
    close();
    // A successor under the same id is left in the map.
    if (const auto found = managers().find(id()); found != managers().end() && found->second == self)
        managers().erase(found);
}

// What the connection reports

void LiveServerConnectionManager::connected()
{
    const bool wasReconnect = std::exchange(_isReconnect, false);
    if (wasReconnect)
        _isHopeClosed = false;
    timeoutKeepAlive = false;
    report(wasReconnect ? ConnectionManagerEvent::DID_RECONNECT : ConnectionManagerEvent::DID_CONNECT);
}

// Without a reason, code and description are submitted, joined by a comma; a failed call submits
// the description alone, other reasons nothing. The base class is told in each case.
void LiveServerConnectionManager::failed(const StatusEvent& event, std::optional<std::uint32_t> reason)
{
    const Value text = event.info()["description"];
    const QString description = text.isText() ? text.toText() : QString();
    if (!reason)
        LiveSession::current()->submit(LiveClientEventNames::WARNING_UNKNOWN_ERROR, event.code() + u',' + description);
    else if (reason == Reason::ERROR_CALL_FAILED)
        LiveSession::current()->submit(LiveClientEventNames::WARNING_CALL_FAILED, description);
    ServerConnectionManager::failed(event, reason);
}

// Compares the whole message, case included: "FULL" gives ERROR_REJECTED_FULL, while "full" or an
// unlisted text gives ERROR_REJECTED.
std::uint32_t LiveServerConnectionManager::reasonOfRejection(const QString& message) const
{
    static const QHash<QString, std::uint32_t> reasons = {
        {u"ALREADY_END_SEMINAR"_s, Reason::ERROR_REJECTED_ALREADY_END_SEMINAR},
        {u"ALREADY"_s, Reason::ERROR_REJECTED_INVALID_USERNAME},
        {u"FULL"_s, Reason::ERROR_REJECTED_FULL},
    };
    return reasons.value(message, Reason::ERROR_REJECTED);
}

// What the server calls

void LiveServerConnectionManager::addCallHandler(const QString& method, const CallHandler& handler)
{
    if (connectionProxy())
        connectionProxy()->addCallHandler(method, handler);
}

LiveServerConnectionManager::CallHandler LiveServerConnectionManager::removeCallHandler(const QString& method,
                                                                                        const CallHandler& handler)
{
    return connectionProxy() ? connectionProxy()->removeCallHandler(method, handler) : CallHandler();
}

// Keep-alive

void LiveServerConnectionManager::startKeepAliveObservation()
{
    // Comes before the check for a proxy, so an earlier observer ends even if no new one can
    // start.
    stopKeepAliveObservation();
    if (!connectionProxy())
        return;
    _keepAliveObserver = make<KeepAliveObserver>(connectionProxy());
    _keepAliveObserver->addEventListener(
        {KeepAliveObserver::DID_KEEP_ALIVE_ALERT, KeepAliveObserver::DID_KEEP_ALIVE_RECOVER},
        {this, &LiveServerConnectionManager::passOnKeepAlive});
}

void LiveServerConnectionManager::stopKeepAliveObservation()
{
    // The field is emptied first, so a second call finds nothing to stop.
    if (const auto observer = std::exchange(_keepAliveObserver, nullptr)) {
        observer->stopObservation();
        observer->removeEventListenersOf(this);
    }
}

// Sends a new event of the same type; nothing else of the observer's event is carried over.
void LiveServerConnectionManager::passOnKeepAlive(Event& event)
{
    dispatchEvent(event.type());
}

void tellCenter(const QString& method, const ConnectionProxy::Arguments& arguments)
{
    LiveServerConnectionManager::center()->calling(method, arguments);
}

}  // namespace aulivo
