/*
 * Wraps a connection proxy and turns what it reports into ConnectionManagerEvents. init() makes
 * the proxy and setConnectionProxy() subscribes to it. From then on statusReceived() sorts the net
 * statuses into success, close or failure, while errors and pings are passed on by type alone.
 * connect() and close() set the flag that decides how a later close is reported.
 */
#include "net/ServerConnectionManager.h"

#include "data/LiveServerConnectionErrorReason.h"
#include "net/ServerConnectionProxy.h"
#include "runtime/event/ErrorEvent.h"

namespace aulivo {

void ServerConnectionManager::init()
{
    const auto proxy = make<ServerConnectionProxy>();
    // The proxy starts out with AMF3, so this has to come before connect().
    proxy->setObjectEncoding(AmfVersion::Amf0);
    setConnectionProxy(proxy);
}

void ServerConnectionManager::setConnectionProxy(std::shared_ptr<ConnectionProxy> proxy)
{
    // Listeners go before close(), so the old proxy's closing status isn't taken for a close of
    // the new one. The new proxy must not be null, as it is used below without a check.
    if (const auto old = std::exchange(_proxy, std::move(proxy))) {
        old->removeEventListenersOf(this);
        old->close();
    }
    _proxy->addEventListener(StatusEvent::netStatus, {this, &ServerConnectionManager::statusReceived});
    _proxy->addEventListener(
        {ErrorEvent::ioError, ErrorEvent::asyncError, ConnectionProxyEvent::PING, ConnectionProxyEvent::PING_OUT},
        {this, &ServerConnectionManager::passOn});
}

void ServerConnectionManager::connect(const QString& uri, Arguments arguments)
{
    // Cleared for the new attempt, or a drop after an earlier close() would be reported as CLOSE
    // instead of ILLEGAL_CLOSE.
    _isHopeClosed = false;
    report(ConnectionManagerEvent::WILL_CONNECT);
    if (!_proxy)
        return;
    applyPingSettings();
    _proxy->connect(uri, std::move(arguments));
}

void ServerConnectionManager::close()
{
    // Set before the proxy closes, because the closing status may arrive within that call.
    _isHopeClosed = true;
    if (_proxy)
        _proxy->close();
}

bool ServerConnectionManager::hasVanished() const
{
    const auto connection = _proxy ? _proxy->netConnection() : nullptr;
    return connection && connection->hasVanished();
}

// What the connection reports

void ServerConnectionManager::statusReceived(StatusEvent& event)
{
    const QString code = event.code();
    // NetworkChange is the one code that is ignored; what isn't named here counts as a failure,
    // even if its code is unknown.
    if (code == u"NetConnection.Connect.Success")
        connected();
    else if (code == u"NetConnection.Connect.Closed")
        report(_isHopeClosed ? ConnectionManagerEvent::CLOSE : ConnectionManagerEvent::ILLEGAL_CLOSE);
    else if (code != u"NetConnection.Connect.NetworkChange")
        failed(event, reasonOf(event));
}

void ServerConnectionManager::failed(const StatusEvent& /*event*/, std::optional<std::uint32_t> reason)
{
    report(reason ? ConnectionManagerEvent::CONNECTION_ERROR : ConnectionManagerEvent::CONNECTION_UNKNOWN_ERROR,
           reason.value_or(0));
}

std::optional<std::uint32_t> ServerConnectionManager::reasonOf(const StatusEvent& event) const
{
    using Reason = LiveServerConnectionErrorReason;
    static const QHash<QString, std::uint32_t> reasons = {
        {u"NetConnection.Connect.Failed"_s, Reason::ERROR_CONNECT_FAILED},
        {u"NetConnection.Connect.InvalidApp"_s, Reason::ERROR_INVALID_APP},
        {u"NetConnection.Connect.AppShutdown"_s, Reason::ERROR_SHUT_DOWN},
        {u"NetConnection.Call.Failed"_s, Reason::ERROR_CALL_FAILED},
    };
    if (event.code() == u"NetConnection.Connect.Rejected") {
        // Rejections share one code, so the application's message tells them apart.
        const QString message = event.info()["application"]["message"].toText();
        if (message.contains(u"License.Limit.Exceeded"))
            return Reason::ERROR_REJECTED_LICENSE_LIMIT;
        return reasonOfRejection(message);
    }
    const auto found = reasons.constFind(event.code());
    // A code outside the table gives nullopt, which failed() reports as CONNECTION_UNKNOWN_ERROR
    // with reason 0.
    return found == reasons.cend() ? std::nullopt : std::optional(*found);
}

void ServerConnectionManager::report(const QString& type, std::uint32_t reason)
{
    dispatchEvent(make<ConnectionManagerEvent>(type, reason));
}

void ServerConnectionManager::passOn(Event& event)
{
    // Only the type is carried over into the new event; its reason is 0.
    report(event.type());
}

// Calls

void ServerConnectionManager::calling(const QString& method, const Arguments& arguments)
{
    // Calls made while disconnected aren't queued. A listener that wants to repeat one finds the
    // method and its arguments in the event.
    if (isConnected())
        _proxy->calling(method, arguments);
    else
        dispatchEvent(DID_CALL_WHILE_DISCONNECT, Value::record({{u"target"_s, share(this)},
                                                                {u"methodName"_s, method},
                                                                {u"argument"_s, Value::list(arguments)}}));
}

void ServerConnectionManager::addResultHandler(const QString& method, const ResultHandler& handler)
{
    // Without a proxy the handler is dropped, not kept for a later one.
    if (_proxy)
        _proxy->addResultHandler(method, handler);
}

ServerConnectionManager::ResultHandler ServerConnectionManager::removeResultHandler(const QString& method,
                                                                                    const ResultHandler& handler)
{
    return _proxy ? _proxy->removeResultHandler(method, handler) : ResultHandler();
}

}  // namespace aulivo
