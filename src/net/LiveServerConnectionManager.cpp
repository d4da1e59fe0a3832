#include "net/LiveServerConnectionManager.h"

#include "data/LiveClientEventNames.h"
#include "data/LiveServerConnectionErrorReason.h"
#include "data/settings/LiveDefine.h"
#include "net/KeepAliveObserver.h"
#include "net/LiveSession.h"
#include "net/ServerConnectionProxy.h"
#include "net/relay/LiveRelayConnectionManager.h"
#include "runtime/event/ErrorEvent.h"
#include "runtime/object/Singletons.h"

namespace aulivo {
namespace {

using Reason = LiveServerConnectionErrorReason;
using Managers = std::map<std::uint32_t, std::shared_ptr<LiveServerConnectionManager>>;

Managers& managers()
{
    return *Singletons::get<Managers>([] { return std::make_shared<Managers>(); });
}

std::uint32_t reasonOfRejection(const QString& message)
{
    static const QHash<QString, std::uint32_t> reasons = {
        {u"ALREADY_END_SEMINAR"_s, Reason::ERROR_REJECTED_ALREADY_END_SEMINAR},
        {u"ALREADY"_s, Reason::ERROR_REJECTED_INVALID_USERNAME},
        {u"FULL"_s, Reason::ERROR_REJECTED_FULL},
    };
    if (message.contains(u"License.Limit.Exceeded"))
        return Reason::ERROR_REJECTED_LICENSE_LIMIT;
    return reasons.value(message, Reason::ERROR_REJECTED);
}

/// None for a status that is no known failure.
std::optional<std::uint32_t> reasonOf(const StatusEvent& event)
{
    static const QHash<QString, std::uint32_t> reasons = {
        {u"NetConnection.Connect.Failed"_s, Reason::ERROR_CONNECT_FAILED},
        {u"NetConnection.Connect.InvalidApp"_s, Reason::ERROR_INVALID_APP},
        {u"NetConnection.Connect.AppShutdown"_s, Reason::ERROR_SHUT_DOWN},
        {u"NetConnection.Call.Failed"_s, Reason::ERROR_CALL_FAILED},
    };
    if (event.code() == u"NetConnection.Connect.Rejected")
        return reasonOfRejection(event.info()["application"]["message"].toText());
    const auto found = reasons.constFind(event.code());
    return found == reasons.cend() ? std::nullopt : std::optional(*found);
}

}  // namespace

std::shared_ptr<LiveServerConnectionManager> LiveServerConnectionManager::getInstanceOf(std::uint32_t id)
{
    if (const auto found = managers().find(id); found != managers().end())
        return found->second;
    const auto manager =
        id == ConnectionType::RELAY
            ? std::static_pointer_cast<LiveServerConnectionManager>(make<LiveRelayConnectionManager>(Key()))
            : make<LiveServerConnectionManager>(Key(), id);
    managers()[id] = manager;
    return manager;
}

void LiveServerConnectionManager::init()
{
    const auto proxy = make<ServerConnectionProxy>();
    proxy->setObjectEncoding(AmfVersion::Amf0);
    setConnectionProxy(proxy);
}

void LiveServerConnectionManager::setConnectionProxy(std::shared_ptr<ConnectionProxy> proxy)
{
    if (const auto old = std::exchange(_proxy, std::move(proxy))) {
        old->removeEventListenersOf(this);
        old->close();
    }
    _proxy->addEventListener(StatusEvent::netStatus, {this, &LiveServerConnectionManager::statusReceived});
    _proxy->addEventListener(
        {ErrorEvent::ioError, ErrorEvent::asyncError, ConnectionProxyEvent::PING, ConnectionProxyEvent::PING_OUT},
        {this, &LiveServerConnectionManager::passOn});
}

// The seminar's settings may be newer than this manager, so each connect reads them again.
void LiveServerConnectionManager::applyPingSettings()
{
    const auto define = LiveDefine::getInstance();
    const double interval = define ? define->pingIntervalSeconds() : 0;
    const double outTime = define ? define->pingOutTime() : 0;
    _proxy->setPingInterval(interval > 0 ? interval : ServerConnectionProxy::DEFAULT_PING_INTERVAL);
    _proxy->setPingOutTime(outTime > 0 ? outTime : ServerConnectionProxy::DEFAULT_PING_OUT_TIME);
}

// Connecting and closing

void LiveServerConnectionManager::connect(const QString& uri, Arguments arguments)
{
    _isReconnect = false;
    _isHopeClosed = false;
    _uri = uri;
    report(ConnectionManagerEvent::WILL_CONNECT);
    if (!_proxy)
        return;
    applyPingSettings();
    _proxy->connect(uri, std::move(arguments));
}

bool LiveServerConnectionManager::reconnect(Arguments arguments)
{
    if (_uri.isEmpty() || !_proxy)
        return false;
    _isReconnect = true;
    renew();
    report(ConnectionManagerEvent::WILL_RECONNECT);
    applyPingSettings();
    _proxy->connect(_uri, std::move(arguments));
    return true;
}

void LiveServerConnectionManager::renew()
{
    report(ConnectionManagerEvent::WILL_RENEW);
    _isHopeClosed = true;
    if (_proxy)
        _proxy->renew();
    report(ConnectionManagerEvent::DID_RENEW);
}

void LiveServerConnectionManager::close()
{
    _isReconnect = false;
    _isHopeClosed = true;
    if (_proxy)
        _proxy->close();
}

void LiveServerConnectionManager::destroy()
{
    const auto self = share(this);
    stopKeepAliveObservation();
    if (_proxy)
        _proxy->removeEventListenersOf(this);
    close();
    if (const auto found = managers().find(_id); found != managers().end() && found->second == self)
        managers().erase(found);
}

// What the connection reports

void LiveServerConnectionManager::statusReceived(StatusEvent& event)
{
    const QString code = event.code();
    if (code == u"NetConnection.Connect.Success")
        return connected();
    if (code == u"NetConnection.Connect.Closed")
        return report(_isHopeClosed ? ConnectionManagerEvent::CLOSE : ConnectionManagerEvent::ILLEGAL_CLOSE);
    if (code == u"NetConnection.Connect.NetworkChange")
        return;

    const auto reason = reasonOf(event);
    const QString description = event.info()["description"].isText() ? event.info()["description"].toText() : QString();
    if (!reason)
        LiveSession::current()->submit(LiveClientEventNames::WARNING_UNKNOWN_ERROR, code + u',' + description);
    else if (reason == Reason::ERROR_CALL_FAILED)
        LiveSession::current()->submit(LiveClientEventNames::WARNING_CALL_FAILED, description);
    report(reason ? ConnectionManagerEvent::CONNECTION_ERROR : ConnectionManagerEvent::CONNECTION_UNKNOWN_ERROR,
           reason.value_or(0));
}

void LiveServerConnectionManager::connected()
{
    const bool wasReconnect = std::exchange(_isReconnect, false);
    if (wasReconnect)
        _isHopeClosed = false;
    timeoutKeepAlive = false;
    report(wasReconnect ? ConnectionManagerEvent::DID_RECONNECT : ConnectionManagerEvent::DID_CONNECT);
}

void LiveServerConnectionManager::report(const QString& type, std::uint32_t reason)
{
    dispatchEvent(make<ConnectionManagerEvent>(type, reason));
}

void LiveServerConnectionManager::passOn(Event& event)
{
    report(event.type());
}

// Calls

void LiveServerConnectionManager::calling(const QString& method, const Arguments& arguments)
{
    if (isConnected())
        _proxy->calling(method, arguments);
    else
        dispatchEvent(DID_CALL_WHILE_DISCONNECT, Value::record({{u"target"_s, share(this)},
                                                                {u"methodName"_s, method},
                                                                {u"argument"_s, Value::list(arguments)}}));
}

void LiveServerConnectionManager::addCallHandler(const QString& method, const CallHandler& handler)
{
    if (_proxy)
        _proxy->addCallHandler(method, handler);
}

LiveServerConnectionManager::CallHandler LiveServerConnectionManager::removeCallHandler(const QString& method,
                                                                                        const CallHandler& handler)
{
    return _proxy ? _proxy->removeCallHandler(method, handler) : CallHandler();
}

void LiveServerConnectionManager::addResultHandler(const QString& method, const ResultHandler& handler)
{
    if (_proxy)
        _proxy->addResultHandler(method, handler);
}

LiveServerConnectionManager::ResultHandler LiveServerConnectionManager::removeResultHandler(
    const QString& method, const ResultHandler& handler)
{
    return _proxy ? _proxy->removeResultHandler(method, handler) : ResultHandler();
}

// Keep-alive

void LiveServerConnectionManager::startKeepAliveObservation()
{
    stopKeepAliveObservation();
    if (!_proxy)
        return;
    _keepAliveObserver = make<KeepAliveObserver>(_proxy);
    _keepAliveObserver->addEventListener(
        {KeepAliveObserver::DID_KEEP_ALIVE_ALERT, KeepAliveObserver::DID_KEEP_ALIVE_RECOVER},
        {this, &LiveServerConnectionManager::passOnKeepAlive});
}

void LiveServerConnectionManager::stopKeepAliveObservation()
{
    if (const auto observer = std::exchange(_keepAliveObserver, nullptr)) {
        observer->stopObservation();
        observer->removeEventListenersOf(this);
    }
}

void LiveServerConnectionManager::passOnKeepAlive(Event& event)
{
    dispatchEvent(event.type());
}

}  // namespace aulivo
