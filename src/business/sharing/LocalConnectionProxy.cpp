/*
 * Turns a one-way channel into requests with results. send() puts the own name and the operation
 * before the arguments; the receiver's callGateway() looks up the method, runs it and sends its
 * value back to that name, where resultGateway() hands it to the result handler. Both sides find
 * their handlers by the operation's name, in two separate tables.
 */
#include "business/sharing/LocalConnectionProxy.h"

#include "runtime/event/ErrorEvent.h"
#include "runtime/object/Error.h"

namespace aulivo {
namespace {

// These names travel over the channel, so both programs must use the same ones.
const QString request = QStringLiteral("internal_callGateway");
const QString result = QStringLiteral("internal_resultGateway");

// A message from another program may be too short; a missing argument then reads as an empty Value
// instead of reaching past the end.
Value at(const std::vector<Value>& arguments, std::size_t index)
{
    return index < arguments.size() ? arguments[index] : Value();
}

template <class Handler>
bool add(QHash<QString, Handler>& handlers, const QString& name, const Handler& handler)
{
    // An unknown name yields an empty handler, which tests false.
    if (handlers.value(name))
        return false;
    handlers[name] = handler;
    return true;
}

template <class Handler>
bool remove(QHash<QString, Handler>& handlers, const QString& name, const Handler& handler)
{
    const auto found = handlers.constFind(name);
    // The handler must equal the one that was set, so nobody can remove that of somebody else by
    // its name alone.
    if (found == handlers.cend() || !(*found == handler))
        return false;
    handlers.erase(found);
    return true;
}

}  // namespace

LocalConnectionProxy::LocalConnectionProxy(QString connectionName) : _connectionName(std::move(connectionName)) {}

void LocalConnectionProxy::initialize()
{
    _channel->addEventListener({LocalChannel::status, ErrorEvent::asyncError, ErrorEvent::securityError},
                               {this, &LocalConnectionProxy::passOn});
    const auto client = make<MethodTable>();
    client->set(request, Method(this, &LocalConnectionProxy::callGateway));
    client->set(result, Method(this, &LocalConnectionProxy::resultGateway));
    // The client is in place before the channel opens, so that the first request already finds its
    // gateways.
    _channel->setClient(client);
    if (!_connectionName.isEmpty())
        connect();
}

void LocalConnectionProxy::connect()
{
    if (_connectionName.isEmpty())
        throw Error(u"LocalConnectionProxy has no connectionName."_s);
    _channel->open(_connectionName);
}

void LocalConnectionProxy::passOn(Event& event)
{
    dispatchEvent(share(&event));
}

// Requests

void LocalConnectionProxy::send(const QString& targetConnectionName, const QString& method, const Arguments& arguments)
{
    // The receiver answers to this name; without it no result could come back.
    if (_connectionName.isEmpty())
        throw Error(u"LocalConnectionProxy isn't connected: call connect() first."_s);
    // From "A", the operation "add" with 1 and 2 becomes {"A", "add", 1, 2}.
    Arguments message = {_connectionName, method};
    message.insert(message.end(), arguments.begin(), arguments.end());
    _channel->send(targetConnectionName, request, message);
}

Value LocalConnectionProxy::callGateway(const Arguments& arguments)
{
    constexpr std::ptrdiff_t own = 2;  // the sender's name and the operation's go ahead
    const QString name = at(arguments, 1).toText();
    // An unknown operation gets no answer, so the sender's result handler isn't called.
    if (const Method method = _methods.value(name))
        _channel->send(arguments[0].toText(), result, {name, method({arguments.begin() + own, arguments.end()})});
    // The result has gone out as a message of its own.
    return {};
}

Value LocalConnectionProxy::resultGateway(const Arguments& arguments)
{
    // A result carries just the operation's name: two open requests for the same operation reach
    // the same handler and can't be told apart.
    if (const ResultHandler handler = _resultHandlers.value(at(arguments, 0).toText()))
        handler(at(arguments, 1));
    return {};
}

// Handlers

bool LocalConnectionProxy::setLocalConnectionMethod(const QString& name, const Method& method)
{
    return add(_methods, name, method);
}

bool LocalConnectionProxy::unsetLocalConnectionMethod(const QString& name, const Method& method)
{
    return remove(_methods, name, method);
}

bool LocalConnectionProxy::setResultHandler(const QString& method, const ResultHandler& handler)
{
    return add(_resultHandlers, method, handler);
}

bool LocalConnectionProxy::unsetResultHandler(const QString& method, const ResultHandler& handler)
{
    return remove(_resultHandlers, method, handler);
}

}  // namespace aulivo
