/*
 * Runs an RTMP connection on which the server can also call the client. initialize() fills one
 * method table that the connections made by renew() share, so what the server may call outlives a
 * renewal. Server calls arrive through callGateway() and go to handlers by method name; answers to
 * our own calls come back through answered(). The watchdog starts with the server's first ping, is
 * restarted by later ones, and reports PING_OUT when they stay away too long.
 */
#include "net/ServerConnectionProxy.h"

#include "core/DebugTrace.h"
#include "core/NotificationCenter.h"
#include "net/video/DynamicStream.h"
#include "runtime/event/ErrorEvent.h"
#include "runtime/media/streams/PlayStream.h"
#include "runtime/media/streams/PublishStream.h"
#include "runtime/object/UncaughtErrors.h"
#include "runtime/rtmp/RtmpAddress.h"
#include "runtime/rtmp/SharedObject.h"

namespace aulivo {

void ServerConnectionProxy::initialize()
{
    ConnectionProxy::initialize();
    using Method = Callback<Value(const Arguments&)>;
    // Registered under two names, so the server reaches the same dispatcher with either.
    const Method callGateway = {this, &ServerConnectionProxy::callGateway};
    _client->set(u"callGateway"_s, callGateway);
    _client->set(u"calledFromServer"_s, callGateway);
    _client->set(u"ping"_s, Method(this, &ServerConnectionProxy::ping));
    _client->set(u"onBWCheck"_s, Method(this, &ServerConnectionProxy::onBWCheck));
    _client->set(u"onBWDone"_s, Method(this, &ServerConnectionProxy::onBWDone));
    _watchdog->addEventListener(Timer::timer, {this, &ServerConnectionProxy::checkPings});
    // Makes the first connection, which the other methods use without a null check.
    renew();
}

void ServerConnectionProxy::connect(const QString& uri, Arguments arguments)
{
    _connection->connect(uri, std::move(arguments));
}

void ServerConnectionProxy::close()
{
    // Stopped first, so that a close we asked for isn't followed by PING_OUT.
    _watchdog->stop();
    _connection->close();
}

void ServerConnectionProxy::renew()
{
    const auto old = std::exchange(_connection, make<RtmpConnection>());
    _connection->setObjectEncoding(_objectEncoding);
    _connection->setClient(_client);
    _connection->addEventListener(StatusEvent::netStatus, {this, &ServerConnectionProxy::statusReceived});
    _connection->addEventListener({ErrorEvent::ioError, ErrorEvent::asyncError, ErrorEvent::securityError},
                                  {this, &ServerConnectionProxy::passOn});
    if (old) {
        // Unsubscribed before it closes, so listeners don't take its closing status for that of
        // the new connection. On the first call there is no old one.
        old->removeEventListenersOf(this);
        old->close();
    }
}

void ServerConnectionProxy::setObjectEncoding(AmfVersion encoding)
{
    // Kept in the field as well, so that renew() can give the next connection the same encoding.
    _objectEncoding = encoding;
    _connection->setObjectEncoding(encoding);
}

QString ServerConnectionProxy::domain() const
{
    const auto address = RtmpAddress::parse(uri());
    return address ? address->host : QString();
}

QString ServerConnectionProxy::identifiedIp() const
{
    return _identifiedIp.isEmpty() ? domain() : _identifiedIp;
}

void ServerConnectionProxy::statusReceived(StatusEvent& event)
{
    // Stopped before listeners hear of the close, so a connection that has ended doesn't time out
    // as well.
    if (event.code() == u"NetConnection.Connect.Closed")
        _watchdog->stop();
    passOn(event);
}

void ServerConnectionProxy::passOn(Event& event)
{
    dispatchEvent(share(&event));
}

// Calls to the server

void ServerConnectionProxy::calling(const QString& method, const Arguments& arguments)
{
    if (!awaitsResults(method)) {
        _connection->call(method, std::nullopt, arguments);
        return;
    }
    // Result and error take the same path; handlers tell them apart by isError.
    const auto hear = [&](bool isError) -> Callback<void(const Value&)> {
        return {this, [this, method, isError](const Value& value) { answered(method, {value, isError}); }};
    };
    _connection->call(method, RtmpConnection::Responder{hear(false), hear(true)}, arguments);
}

void ServerConnectionProxy::answered(const QString& method, const Answer& answer)
{
    // Guarded one by one, so that an error in one handler needn't cost the others the answer.
    for (const ResultHandler& handler : resultHandlers(method))
        UncaughtErrors::guard([&] { handler(answer); });
}

/// Whoever doesn't know the question answers, too.
void ServerConnectionProxy::monitorAlive(const Callback<void()>& answered)
{
    const Callback<void(const Value&)> hear = {this, [answered](const Value&) { answered(); }};
    _connection->call(u"monitorAlive"_s, RtmpConnection::Responder{hear, hear});
}

void ServerConnectionProxy::checkBandwidth()
{
    // Clears the last figures, so that an onBWDone without figures doesn't report those of an
    // earlier check.
    _lastMeasurement = {.receiveDataLength = -1};
    _connection->call(u"checkBandwidth"_s, std::nullopt);
}

// Calls from the server

Value ServerConnectionProxy::callGateway(const Arguments& arguments)
{
    if (arguments.empty())
        return {};
    // The first argument names the method and the rest go to its handlers: ("show", 1, 2) calls
    // the handlers of "show" with 1 and 2.
    const QString method = arguments.front().toText();
    const Arguments rest(arguments.begin() + 1, arguments.end());
    const auto handlers = callHandlers(method);
    if (handlers.empty()) {
        NotificationCenter::getDefaultCenter()->postNotificationByNameObjectUserInfo(
            HANDLER_IS_UNDEFINED, share(this),
            Value::record({{u"methodName"_s, method}, {u"args"_s, Value::list(rest)}}));
        return {};
    }
    // One try spans the loop: when a handler throws, the error is logged and the handlers after it
    // aren't called.
    try {
        for (const CallHandler& handler : handlers)
            handler(rest);
    } catch (const std::exception& error) {
        DebugTrace::sendLog(u"[ServerConnectionProxy] "_s + method + u": "_s + QString::fromUtf8(error.what()));
    }
    return {};
}

Value ServerConnectionProxy::ping(const Arguments&)
{
    _pingCount = 0;
    _watchdog->stop();
    _watchdog->start();  // first: who closes the connection on this event stops it again
    dispatchEvent(make<ConnectionProxyEvent>(ConnectionProxyEvent::PING));
    return true;
}

Value ServerConnectionProxy::onBWCheck(const Arguments& arguments)
{
    // The size is the length of the argument's text, or 0 without an argument.
    const auto length = arguments.empty() ? 0 : arguments.front().toText().size();
    dispatchEvent(make<ConnectionProxyEvent>(ConnectionProxyEvent::ON_BANDWIDTH_CHECK,
                                             ConnectionProxyEvent::Measurement{static_cast<int>(length)}));
    return 0;
}

Value ServerConnectionProxy::onBWDone(const Arguments& arguments)
{
    constexpr int bandwidthAt = 0;
    constexpr int waitTimeAt = 3;
    // Index 3 needs at least four arguments; with fewer, the last measurement is sent as it
    // stands.
    if (arguments.size() > waitTimeAt)
        _lastMeasurement = {-1, arguments[bandwidthAt].toNumber(), arguments[waitTimeAt].toNumber()};
    dispatchEvent(make<ConnectionProxyEvent>(ConnectionProxyEvent::ON_BANDWIDTH_DONE, _lastMeasurement));
    return {};
}

// The watchdog

void ServerConnectionProxy::setPingInterval(double seconds)
{
    // Zero and negative values leave the present delay alone.
    if (seconds > 0)
        _watchdog->setDelay(seconds * 1000);
}

void ServerConnectionProxy::setPingOutTime(double checks)
{
    if (checks > 0)
        _pingOutTime = checks;
}

void ServerConnectionProxy::checkPings()
{
    // With the default of 6, seven checks raise the count from 0 to 7 and the eighth reports
    // PING_OUT. At 5 seconds a check, that is 40 seconds after the last ping.
    if (_pingCount <= _pingOutTime) {
        ++_pingCount;
        return;
    }
    // Stopped before the event, so PING_OUT comes once, until another ping starts the timer again.
    _watchdog->stop();
    dispatchEvent(make<ConnectionProxyEvent>(ConnectionProxyEvent::PING_OUT));
}

// What lives on the connection

std::shared_ptr<PlayStream> ServerConnectionProxy::createStream()
{
    // Like the other create methods, gives null while disconnected, so callers must check.
    return isConnected() ? make<PlayStream>(_connection) : nullptr;
}

std::shared_ptr<PlayStream> ServerConnectionProxy::createDynamicStream(DynamicStreamItem item)
{
    return isConnected() ? make<DynamicStream>(_connection, std::move(item)) : nullptr;
}

std::shared_ptr<PublishStream> ServerConnectionProxy::createPublishStream()
{
    return isConnected() ? make<PublishStream>(_connection) : nullptr;
}

std::shared_ptr<SharedObject> ServerConnectionProxy::createSharedObject(const QString& id, bool persistence,
                                                                        bool autoConnect)
{
    if (!isConnected())
        return nullptr;
    const auto object = make<SharedObject>(id, persistence);
    // Without autoConnect the object is returned unattached, and the caller has to connect it.
    if (autoConnect)
        object->connect(_connection);
    return object;
}

}  // namespace aulivo
